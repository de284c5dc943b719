export { ZELKAvatar as 'zelk-avatar' } from './ZELKAvatar';
