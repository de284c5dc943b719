export { default as 'md-tab-group' } from './TabGroup.view';
