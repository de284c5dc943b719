import { completeQueryFields } from '@classic/mod/srch/query-completion';

// Gives the page no name: its query fields complete from now on.
completeQueryFields();

export default {};
