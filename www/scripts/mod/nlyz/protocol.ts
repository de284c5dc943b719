/* What the workbench and the platform tell each other. */
import type { ClassicEvents } from '@classic/shell/events';
import type { Fields } from '@classic/shell/io/query';
import type { AnyGraphicConfig } from '@classic/widget/graphic/factory';

/** The server writes it as a number or as a text. */
export type AnalysisId = string | number;

/** The criteria of some values and their ids, each joined by commas. */
export type CheckedValues = [criteria: string, ids: string];

export interface Criterion {
  m_name: string;
  /** The unit of time of a date criterion. */
  m_Unit?: string;
}

export interface InnerTabRecord {
  /** "home" for that of the current criterion. */
  id: string | number;
  name: string;
  /** The query that answers its content. */
  url: string;
  current?: boolean;
}

export interface ToolbarIcon {
  /** One that `NlyzSubTab.action` knows. */
  action: string;
  title: string;
}

/** Labels by group and by criterion id. That of a date is "D,<name>,<unit>". */
export type CriterionChoices = Record<string, Record<string, string>>;

export interface AnalysisRecord {
  title?: string;
  date?: string;
  inProgress?: boolean;
  /** In per cent. */
  progress?: number;
  /** In seconds. */
  remainingTime?: number;
  messageWait?: string;
  /** While it is recomputed, the id that it will have again. */
  pid?: AnalysisId;
  criteriaIdCurrent?: string;
  criteriasConfig?: Record<string, Criterion>;
  /** By the criterion's name. */
  criteriaLabels?: Record<string, string>;
  criteriaForSelect?: CriterionChoices;
  criteriaForProjection?: CriterionChoices;
  toolbarIconsFoHome?: Record<string, ToolbarIcon>;
  innerTabs?: InnerTabRecord[];
}

/** A row of a value list. */
export type ValueRow = {
  crit: string;
  id: string;
  label: string;
  /** What it is sorted by, where that isn't its label. */
  order?: string;
  /** Of documents. */
  count: number;
  /** The key of a concept's category, and what it is called. */
  category?: string;
  categoryLabel?: string;
  /** A concept of the ontology. */
  ontology?: boolean;
  /** The query of its documents. A row that has one has a menu too. */
  link?: string;
};

export interface ValueListPayload {
  list_meta_Content?: ValueRow[];
}

export interface InnerTabPayload extends ValueListPayload {
  /** Of a tab that the request has created. */
  newInnerTabId?: string | number;
  /** What the graphic factory makes the tab's graphic of. */
  graphic?: { type: string; cfg: AnyGraphicConfig };
}

/** What isn't named here goes to the server as it is. */
export interface ActionRecord {
  /** The values to act on, in the place of the checked ones. */
  tab?: CheckedValues | string[];
  tab_title?: string;
  /** A window in the place of an inner tab. */
  popup?: boolean;
  projection?: string;
  /** Of the dialog, or the form's target, of a change of the knowledge base. */
  url?: string;
  [field: string]: Fields[string];
}

export interface ValueMenuEntry extends ActionRecord {
  id: string;
  actionType?: string;
  separator?: boolean;
}

declare module '@classic/shell/events' {
  interface ClassicPayloads {
    [ClassicEvents.NLYZ_ON_ANALYSE_IS_DONE]: [id: AnalysisId, previousId: AnalysisId];
    /** The script of the answer that starts a recomputation fires it. */
    [ClassicEvents.NLYZ_ON_ANALYSE_REFRESH]: [oldId: AnalysisId, newId: AnalysisId];
    [ClassicEvents.NLYZ_ON_CHANGE_CURRENT_CRITERIA]: [id: AnalysisId];
    [ClassicEvents.NLYZ_ON_EXTERNAL_ADD_INNERTAB]: [fields: Record<string, string>];
  }
}

declare module '@classic/shell/io/ask' {
  interface Actions {
    'nlyz.cancelRefresh': { fields: { listAnalysisId: AnalysisId; previousId?: AnalysisId } };
    'nlyz.setCurrentCriteriaForAnalysis': { fields: { listAnalysisId: AnalysisId; metaCriteria: string } };
    'nlyz.setCurrentAnalysis': { fields: { listAnalysisId: AnalysisId } };
    'nlyz.closeAnalyse': { fields: { listAnalysisId: AnalysisId; pid?: AnalysisId; saction?: 'delete' } };
    'nlyz.savePreferences': object;
    'nlyz.kdb': { fields: { listAnalysisId: AnalysisId; kaction: 'block'; id: string } };
  }
}
