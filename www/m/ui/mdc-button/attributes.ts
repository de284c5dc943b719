export { default as 'mdc-button' } from './mdc-button.view';
