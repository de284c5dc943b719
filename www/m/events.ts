/** The names of the notifications on `ventChannel`. */
export const Events = {
  STATES_NAVIGATE: 'states:navigate',
  MODULE_LOAD_FAILED: 'module:load:failed',
} as const;

/**
 * What each notification carries. Whoever sends one declares it beside the code that does:
 *
 *   declare module '@/events' {
 *     interface EventPayloads { [Events.SHOW_LOADER](options?: LoaderOptions): void }
 *   }
 */
// oxlint-disable-next-line typescript/no-empty-object-type, typescript/no-empty-interface
export interface EventPayloads {}

export default Events;
