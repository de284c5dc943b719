export { default as 'md-feedback-message' } from './feedback-message.behavior';
