/*
 * Answers with an empty element and a script that has ViewBridge replace it with the view for
 * administering hashtags.
 */
import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { js, script } from '../pieces/script';

const VIEW = {
  target: '#admin_hashtags',
  where: 'replace',
  regionId: 'admin_hashtags',
  module: 'korvane',
  component: 'hashtags',
  view: 'admin-hashtags',
};

export default {
  page: () => ({
    right: html`<div id="admin_hashtags"></div>
      ${script(js`ViewBridge.createView(${VIEW});`)}`,
  }),
} satisfies ClassicModule;
