/** What many screens start in the same way. */
export { openMobileFileData } from '@/lib/helpers/helpers-files';
export * from './actions/exports';
export * from './actions/following';
export * from './actions/menus';
export * from './actions/pages';
export * from './actions/popups';
export * from './actions/state-actions';
export * from './actions/waiting';
