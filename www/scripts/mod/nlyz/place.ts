import { givenFields, stringifyRequest } from '@classic/shell/io/query';

/** What shows of the open analyses, for the steps of the browser's history. */
export interface AnalysisPlace {
  analysis?: string;
  /** The id of its inner tab, once there are any. */
  view?: string;
  /** The id of the criterion whose values show. */
  criterion?: string;
}

export const placeQuery = ({ analysis, view, criterion }: AnalysisPlace) =>
  stringifyRequest(givenFields({ mod: 'nlyz', section: 'nlyz_cur', analysis, view, criterion }));
