export { ZELKInnerLoading as 'zelk-inner-loading' } from './ZELKInnerLoading';
