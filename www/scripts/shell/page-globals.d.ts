import type { BoxPortal } from '@classic/space/global-portal';
import type { Controller } from './controller';
import type { LabelTable } from './labels';

declare global {
  /** What the server's pages bring. Nothing else is read from `window`. */
  interface Window {
    i18nLabels?: LabelTable;
    /** Comes with the forms that have lists of fields. */
    HT_DynamicList?: { checkAllList(form: string): boolean };
    /** A platform's own page of boxes, and its own way to delete one. Without them, ours serve. */
    GlobalPortal?: BoxPortal;
    onDeleteSpaceConfirmed?(areaId: string | number): unknown;
    /** The list of rules, on the page that has one. */
    filterListCreatingView?: PromiseLike<{ filterRulesListByRubriqueId(ids: (string | number)[]): void }>;
    /** Comes with the list of a bouquet picker, and asks for that list again. */
    bouquetsListSearch?(...request: (string | boolean)[]): void;
    /** Which sources the server's own list shows; only its scripts read it. */
    context_mode?: string;
    /** Ours, as other windows and the front-end find it. */
    Qiv?: Controller;
  }
}
