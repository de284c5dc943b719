export { default as 'md-toolbar' } from './md-toolbar.behavior';
