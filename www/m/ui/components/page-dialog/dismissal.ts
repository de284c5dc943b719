import type { InjectionKey } from 'vue';

/** How what is in a component's dialog closes it for the user: after a question, when his input would be lost. */
export const dismissal: InjectionKey<(close: () => void) => unknown> = Symbol('dismissal');
