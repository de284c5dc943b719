export { default } from '@/fenwold/harrowby/state-modules/document-state';
