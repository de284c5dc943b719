export { ZELKIcon as 'zelk-icon' } from './ZELKIcon';
