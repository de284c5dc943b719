export { ZELKItem as 'zelk-item' } from './ZELKItem';
