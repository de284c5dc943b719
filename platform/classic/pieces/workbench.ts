/* What all pages of the workbench say alike. */
import { documentsFor } from '../../analyses/runs';
import type { Call } from '../../core/call';
import { NO_DAY, REVERSED, startOfDay } from '../../core/dates';
import { words } from '../../core/words';
import type { AnalysisSearch } from '../../data/analyses';
import type { Objection } from './answers';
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

export const NAME = words('Name of the analysis', 'Nom de l’analyse');

export const typed = ({ asked }: Call, name: string) => (asked.texts(name)[0] ?? '').trim();

/** Why no analysis can be made of a name and a search. */
export function objectionTo(call: Call, name: string, search: AnalysisSearch): Objection | undefined {
  if (!call.may('editor')) return [NOT_ALLOWED];
  if (!name) return [words('The analysis needs a name.', 'L’analyse doit avoir un nom.'), 'name'];
  if (!/^\d*$/.test(search.age))
    return [words('The age is a number of days.', 'L’ancienneté est un nombre de jours.'), 'age'];
  for (const bound of ['from', 'to'] as const)
    if (search[bound] && Number.isNaN(startOfDay(search[bound]))) return [NO_DAY, bound];
  if (startOfDay(search.to) < startOfDay(search.from)) return [REVERSED, 'to'];
  if (documentsFor(search, call).length > 0) return undefined;
  return [
    words('No document matches this search.', 'Aucun document ne correspond à cette recherche.'),
    'query',
  ];
}
