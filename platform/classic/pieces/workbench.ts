/* What all pages of the workbench say alike. */
import type { Call } from '../../core/call';
import { words } from '../../core/words';
import { js } from './script';

/** How scripts reach the analysis in front, and its inner tabs. */
export const ANALYSIS = 'Qiv.getNLYZ().getCurrentAnalyse()';
export const STRIP = `${ANALYSIS}.getInnerTabsView()`;

export const NOT_ALLOWED = words('You may not change analyses.', 'Vous ne pouvez pas modifier les analyses.');

export const countOf = ({ language }: Call, count: number) =>
  `${count.toLocaleString(language)} document${count === 1 || (count === 0 && language === 'fr') ? '' : 's'}`;

export const queryOf = (fields: Record<string, string>) =>
  String(new URLSearchParams({ mod: 'nlyz', ...fields }));

/** The handler of an element of a widget that opens the documents of a link. */
export const openingInWidget = (link: string) => js`nlyzShowDocListInPopup({ target: this }, ${link})`;
