/*
 * Maps class names to model classes, so that a relation can name a class that is registered later,
 * and tells listeners of each name.
 */
import type { AnyModel } from 'backbone';
import { modelFactory } from './model-factory';

export type ModelClass<M extends AnyModel = AnyModel> = new (...args: never[]) => M;

type Listener = (name: string) => void;

const classes = new Map<string, ModelClass>();
const listeners = new Set<Listener>();

/** The model classes that relations find by name. */
export const modelRegistry = {
  register(models: Record<string, ModelClass>): void {
    for (const [name, model] of Object.entries(models)) {
      classes.set(name, model);
      modelFactory.registerModel(model);
    }
    // Runs once the whole batch is in the map, so a listener already finds the classes that came
    // along.
    for (const name in models) for (const listener of listeners) listener(name);
  },

  get(name: string): ModelClass | undefined {
    return classes.get(name);
  },

  /** Tells when a class becomes known. */
  onRegister(listener: Listener): void {
    listeners.add(listener);
  },
};
