export { default as 'md-progress-bar' } from './progress-bar.view';
