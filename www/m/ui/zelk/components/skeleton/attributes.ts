export { ZELKSkeleton as 'zelk-skeleton' } from './ZELKSkeleton';
