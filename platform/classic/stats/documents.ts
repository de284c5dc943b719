/*
 * Shows the ranking of the most read documents beside the statistics menu, with the list wrapped
 * by followed under the name most_read.
 */
import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { followed, header } from '../pieces/page';
import { mostRead, RANKINGS } from '../pieces/rankings';
import { statsMenu } from './activity';

export default {
  page: (call) => ({
    left: statsMenu(call),
    right: html`${header(call.say(RANKINGS.documents))} ${followed('most_read', mostRead(call))}`,
  }),
} satisfies ClassicModule;
