export { default as 'mdc-checkbox' } from './mdc-checkbox.view';
