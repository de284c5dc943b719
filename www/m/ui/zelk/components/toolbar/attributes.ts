export { ZELKToolbar as 'zelk-toolbar' } from './ZELKToolbar';
