export { default as 'mdc-list-item' } from './mdc-list-item.view';
