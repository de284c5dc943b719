/** The mode of the page view inside the single-page front-end, where it is never laid out. */
export const FRONT_MODE = 'front';

export type ViewMode = 'none' | 'minimum' | typeof FRONT_MODE;

export const pageState: {
  mode: ViewMode;
  /** The query that answers give as `base_url`. */ baseUrl: string;
} = {
  mode: 'none',
  baseUrl: '',
};

/** Whether classic code is the guest of the single-page front-end. */
export const inVelquorContext = () => pageState.mode === FRONT_MODE;

/** What one screen leaves for the next one. */
export interface Scratch {
  go_to_discussion?: boolean;
  go_to_attached?: boolean;
  /** Counts while an original document opens in a frame. */
  openingOriginalFrame: number;
}

export const TMP: Scratch = { openingOriginalFrame: 0 };
