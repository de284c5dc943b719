export { default as 'mdc-icon-button' } from './mdc-icon-button.view';
