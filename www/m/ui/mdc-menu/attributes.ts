export { default as 'mdc-menu' } from './mdc-menu.view';
