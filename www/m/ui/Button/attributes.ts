export {
  default as 'md-button',
  default as 'md-raised-button',
  default as 'md-icon-button',
} from './md-button.behavior';
