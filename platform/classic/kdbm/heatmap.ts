/*
 * Answers the tiles of a heat map for the asked points; a missing maximum counts as 1, a missing
 * zoom as 0.
 */
import type { ClassicModule } from '../../core/classic-module';
import { prepareHeat } from '../../maps/heat';

export default {
  heatmap({ asked, user }) {
    const [most, zoom] = [asked.number('max') ?? 1, asked.number('zoom') ?? 0];
    return { YUIParam: { tiles: prepareHeat(user, asked.text('id'), asked.text('points'), most, zoom) } };
  },
} satisfies ClassicModule;
