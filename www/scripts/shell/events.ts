/** The names of the classic events, which the server's scripts know as globals. */
export const ClassicEvents = {
  ON_MODULE_CHANGED: 'qiv:moduleChanged',
  ON_CONTEXT_CHANGED: 'qiv:contextChanged',
  ON_CONTEXT_OPENED: 'qiv:contextOpened',
  ON_CONTENT_REQUESTED: 'qiv:contentRequested',
  ON_CLOSE_COMPONENT_VIEWS: 'qiv:closeComponentViews',
  ON_DISPLAYED_TREE: 'qiv:displayedTree',
  ON_DISPLAYED_SWITCH_VIEW: 'qiv:displayedSwitchView',
  ON_CHANGE_SELECT_RUB: 'qiv:changeSelectRub',
  ON_USER_PREFERENCES_SAVED: 'qiv:userPreferencesSaved',
  ON_QIV_BANDEAU_SIZE_CHANGED: 'qiv:bandeauSizeChanged',
  ON_KMDOC_UPLOADED: 'qiv:kmDocUploaded',
  ON_QUESTION_UPLOADED: 'qiv:questionUploaded',
  ON_MESSAGE_UPLOADED: 'qiv:messageUploaded',
  ON_QIV_DOC_DELETED: 'qiv:docDeleted',
  ON_CAPTURE_CHANGED: 'qiv:captureChanged',
  GROUP_FOLLOW_CHANGED: 'qiv:groupFollowChanged',
  NLYZ_ON_ANALYSE_IS_DONE: 'nlyz:analyseIsDone',
  NLYZ_ON_ANALYSE_REFRESH: 'nlyz:analyseRefresh',
  NLYZ_ON_CHANGE_CURRENT_CRITERIA: 'nlyz:changeCurrentCriteria',
  NLYZ_ON_EXTERNAL_ADD_INNERTAB: 'nlyz:externalAddInnerTab',
} as const;

/** What each event tells. Whoever fires one that isn't here yet declares it beside that code. */
export interface ClassicPayloads {
  [ClassicEvents.ON_MODULE_CHANGED]: [oldKey: string | undefined, newKey: string];
  [ClassicEvents.ON_CONTEXT_CHANGED]: [oldId: string, newId: string];
  [ClassicEvents.ON_CONTEXT_OPENED]: [id: string];
  /** The panes are about to show something else. */
  [ClassicEvents.ON_CONTENT_REQUESTED]: [];
  /** Components that cover the page are to go. */
  [ClassicEvents.ON_CLOSE_COMPONENT_VIEWS]: [];
  [ClassicEvents.ON_DISPLAYED_TREE]: [anchorId: string];
  /** A reader has captured a document of a source, or taken that back. */
  [ClassicEvents.ON_CAPTURE_CHANGED]: [];
  [ClassicEvents.ON_USER_PREFERENCES_SAVED]: [];
  [ClassicEvents.ON_QIV_BANDEAU_SIZE_CHANGED]: [];
}

export const KeyCodes = {
  KEY_BACKSPACE: 8,
  KEY_ENTER: 13,
  KEY_ESCAPE: 27,
  KEY_ARROW_UP: 38,
  KEY_ARROW_DOWN: 40,
  KEY_DELETE: 46,
  KEY_A: 65,
} as const;
