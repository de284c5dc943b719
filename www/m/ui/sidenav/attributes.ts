export { default as 'md-sidenav-container' } from './md-sidenav.behavior';
