// Classic pages show the portal's states.
export { default } from '@/fenwold/harrowby/state_definition';
