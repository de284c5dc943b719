/* What the platform sends to the lab widgets. Unless a field is said to be markup, it is text from outside. */
import type { Markup } from '@classic/shell/markup/fragments';

/** A document, a post or a page of a source. */
export interface LabDocument {
  title?: string;
  url?: string;
  /** Where the platform shows it; wins over `url`. */
  link?: string;
  /** The part of its text that bears on the question; wins over `summary`. */
  qbs?: string;
  summary?: string;
  /** Highlighted in its text. */
  keywords?: string[];
  source?: string;
  author?: string;
  /** The author's handle, without the at sign. */
  login?: string;
  xmlExtra?: {
    'QIV:GEOLAT'?: string;
    'QIV:GEOLON'?: string;
    'QIV:GEOPLA'?: string;
    'QIV:GEOAVG'?: string;
    /** In seconds since 1970. */
    'QIV:T_DATE'?: string;
    'TSM:DOCID'?: string;
  };
}

export interface Profile {
  INFO?: Partial<
    Record<'URL' | 'LABEL' | 'SCREEN_NAME' | 'LOCATION' | 'IMG' | 'CONTENT' | 'WEBSITE', string>
  >;
  ICON?: string;
  /** `ID`, and the keys of `EXTRA`, are those of labels. */
  DATA?: { ID?: string; VALUE?: string | number }[];
  EXTRA?: Record<string, string | number>;
}

export interface LabDetail {
  /** Markup, which is cleaned. */
  title?: string;
  desc?: Markup;
  content?: Markup;
  /** "twitter" for posts. */
  source?: string;
  profile?: Profile;
  data?: LabDocument[];
  /** Of the keywords. */
  color?: string;
}

export interface LabTooltipRecord extends Pick<LabDetail, 'profile' | 'data'> {
  /** It belongs to the scatter of an alignment. */
  phrase?: string;
}

/** Names and values, both markup, which is cleaned. */
export type InfoPairs = [name: string, value: string | number][];

/** What a click in a widget, or a script of the platform, asks of it. */
export interface LabAction {
  action?: string;
  key?: string;
  offset?: number;
  name?: string;
  value?: string;
  /** More of the request, as a query. */
  extra?: string;
  id?: string | number;
  topic?: string | number;
  subtopic?: string | number;
  /** The id of a buzz. */
  bid?: string | number;
  phrase?: string;
  date?: string | number;
}
