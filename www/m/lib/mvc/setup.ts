import Backbone from 'backbone';
import { Application, Behavior, MnObject, Region, setRenderer } from 'backbone.marionette';
import $ from 'jquery';
import { Html } from '@/lib/html';

Backbone.$ = $;

// An empty answer with status 200 is a success without a value, not a parsing error.
$.ajaxSetup({
  converters: { 'text json': (text: string) => (text === '' ? null : (JSON.parse(text) as unknown)) },
});

// Only safe markup reaches the page. A template that gives nothing keeps what the element holds.
setRenderer(function (template, data) {
  if (typeof template !== 'function') return undefined;
  const result: unknown = template.call(this, data);
  if (result === undefined || result === null) return undefined;
  if (result instanceof Html) return result.text;
  throw new TypeError('A template answers markup made by html`…`');
});

interface Initialised {
  /** The first thing that the framework's constructors call. */
  _setOptions(options: unknown, keys: readonly string[]): void;
  preinitialize(options: unknown): void;
}

// Views have a hook in which declared state gets its first values, before `initialize` runs. So have all others.
for (const { prototype } of [MnObject, Application, Region, Behavior]) {
  const type = prototype as unknown as Initialised;
  const { _setOptions } = type;
  type.preinitialize = () => {};
  type._setOptions = function (options, keys) {
    _setOptions.call(this, options, keys);
    this.preinitialize(options);
  };
}
