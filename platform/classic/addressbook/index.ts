/*
 * Answers with an empty element and a script that has `ViewBridge` put the address book's view in
 * its place, so no contacts are drawn here.
 */
import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { js, script } from '../pieces/script';

/**
 * `target` has to name the id of the element that `page` writes.
 */
const VIEW = {
  target: '#address_book',
  where: 'replace',
  regionId: 'address_book',
  module: 'korvane',
  component: 'address-book',
  view: 'address-book',
};

export default {
  page: () => ({
    right: html`<div id="address_book"></div>
      ${script(js`ViewBridge.createView(${VIEW});`)}`,
  }),
} satisfies ClassicModule;
