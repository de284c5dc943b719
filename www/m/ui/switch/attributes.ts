export { default as 'md-switch' } from './md-switch.behavior';
