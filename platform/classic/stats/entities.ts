/*
 * Shows the ranking of the most cited entities beside the statistics menu, under the title that
 * RANKINGS gives it.
 */
import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { header } from '../pieces/page';
import { mostCited, RANKINGS } from '../pieces/rankings';
import { statsMenu } from './activity';

export default {
  page: (call) => ({
    left: statsMenu(call),
    right: html`${header(call.say(RANKINGS.entities))} ${mostCited(call)}`,
  }),
} satisfies ClassicModule;
