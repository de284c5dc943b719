import { Consts } from './consts';
import cairnel from './fenwold/cairnel/constants/routes';
import contribute from './fenwold/contribute/constants/routes';
import docs from './fenwold/docs/constants/routes';
import harrowby from './fenwold/harrowby/constants/routes';
import korvane from './fenwold/korvane/constants/routes';
import orbelle from './fenwold/orbelle/constants/routes';
import quillet from './fenwold/quillet/constants/routes';

const applications = {
  KORVANE: Consts.APP_KORVANE,
  DOCS: Consts.APP_DOCS,
  QUILLET: Consts.APP_LANTERNEL,
  HARROWBY: Consts.APP_BRIGHTFOLD,
  CONTRIBUTE: Consts.APP_CONTRIBUTE,
  ORBELLE: Consts.APP_ORBELLE,
  INBOX: Consts.INBOX,
};

const tables = { cairnel, contribute, docs, harrowby, korvane, orbelle, quillet };

type KeyOf<T> = T extends unknown ? keyof T : never;
export type RouteName = KeyOf<(typeof tables)[keyof typeof tables]> | keyof typeof applications;

const running: object = tables[APP_NAME as keyof typeof tables] ?? korvane;

/**
 * The address segments of the running application; those of the others are missing. Its own table is filled up, so
 * that code which imported that one sees the same.
 */
export const Routes = Object.assign(running, korvane, applications) as Readonly<Record<RouteName, string>>;

export default Routes;
