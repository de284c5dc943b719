export { ZELKBtn as 'zelk-btn' } from './ZELKBtn';
