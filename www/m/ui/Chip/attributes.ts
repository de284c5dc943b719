export { default as 'md-chip' } from './md-chip.behavior';
