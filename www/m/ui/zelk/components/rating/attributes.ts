export { ZELKRating as 'zelk-rating' } from './ZELKRating';
