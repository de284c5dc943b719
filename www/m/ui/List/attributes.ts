export { default as 'md-list' } from './md-list.behavior';
export { default as 'md-list-item' } from './md-list-item.behavior';
