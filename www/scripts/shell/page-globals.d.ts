import type { ModeChoice } from '@classic/mod/sources/form/modes';
import type Source from '@classic/mod/sources/form/source';
import type { Id } from '@/lib/mvc';
import type { BoxPortal } from '@classic/space/global-portal';
import type { Controller } from '../page/controller';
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
    /** Come with the form of a source. */
    createSource?(mode: string, id: Id | false, formData?: object): Source;
    createSpecialLabel?(text: string, icon: string): string;
    updateSourceMode?(type: unknown, arg: unknown, choice: ModeChoice): void;
    ChangeMode?(): void;
    getMinFilterRuleId?(): number;
    getNumberFromId?(id: string): number | string;
    getMaxUrlIndex?(): number;
    rezirarurez_source_urlsDynList?: { updateConfigItem(form: HTMLFormElement): void };
    rezirarurez_source_restrict_hostDynList?: { updateConfigItem(form: HTMLFormElement): void };
    /** Ours, as other windows and the front-end find it. */
    Qiv?: Controller;
  }
}
