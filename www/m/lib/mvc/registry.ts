import type { AnyModel } from 'backbone';
export type ModelClass = new (...args: never[]) => AnyModel;
export const modelRegistry = { register(_models: Record<string, ModelClass>): void {} };
