import DoclistState from './doclist-state';

/** The documents that others have recommended to the reader. */
export default class InboxState extends DoclistState {}
