/** Marks that a widget has nothing to show, which is no failure. */
export default class EmptyWidgetError extends Error {}
