import Editor from './editor';

/** The base of editors made of other views, which tell their changes themselves. */
export default class NestedEditor<V = unknown, S extends object = object> extends Editor<V, S> {
  isGroup() {
    return true;
  }

  protected readInput(): void {}
}
