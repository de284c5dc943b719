export { ZELKDrawer as 'zelk-layout-drawer' } from './ZELKLayout';
