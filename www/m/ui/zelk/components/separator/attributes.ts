export { ZELKSeparator as 'zelk-separator' } from './ZELKSeparator';
