export { default as 'md-icon' } from './md-icon.behavior';
