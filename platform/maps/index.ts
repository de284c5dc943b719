/*
 * Adds two GET routes to the server: one answers places by name or position, the other draws a
 * tile of a heat map. The paths given out by the settings are the constants that the routes are
 * registered under, so both change together. Tiles need points that prepareHeat has kept for the
 * same user and id before.
 */
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import type { Call } from '../core/call';
import { notFound } from '../core/refusal';
import { spoken } from '../core/words';
import { tableOf } from '../data/bases';
import type { User } from '../data/types';
import { findByName, findByPosition } from './geocoder';
import { drawHeatTile } from './heat';

const GEOCODER = '/geocode.php';
const CACHE = '/cache';
/**
 * Zoom, column, row, then the id, which may hold underscores itself: gis_z_3_4_2_a_b.png gives 3,
 * 4, 2 and "a_b".
 */
const HEAT_TILE = /^gis_z_(\d+)_(\d+)_(\d+)_(.+)\.png$/;

/** It names no tiles: the maps draw the countries themselves. */
export const mapSettings = ({ lang }: User) => ({
  QIV_GEOCODER_URL: GEOCODER,
  QIV_GEOCODER_LANGUAGE: spoken(lang),
  pathTOCSIMCACHE: CACHE,
});

/** What maps ask beside the dynamic pages: places, and the tiles of heat maps. */
export function addMaps(
  app: FastifyInstance,
  makeCall: (request: FastifyRequest, reply: FastifyReply) => Call,
) {
  app.get(GEOCODER, async (request, reply) => {
    const call = makeCall(request, reply);
    const { query, world } = call;
    const language = spoken(query.text('language'));
    // A missing coordinate becomes NaN, which is below no distance limit, so findByPosition
    // answers an empty list.
    const [lat = Number.NaN, lng = Number.NaN] = query.list('latlng').map(Number);
    const results = query.has('latlng')
      ? findByPosition(world.places, lat, lng, language)
      : findByName(world.places, tableOf(call, 'gis').all(), query.text('address'), language);
    return { status: results.length > 0 ? 'OK' : 'ZERO_RESULTS', results };
  });

  app.get(`${CACHE}/:name`, async (request, reply) => {
    const { params, user } = makeCall(request, reply);
    const [, zoom, x, y, id = ''] = HEAT_TILE.exec(params.name ?? '') ?? [];
    const tile = drawHeatTile(user, id, Number(zoom), Number(x), Number(y));
    // Only absent points lead here; a tile that no point reaches is still drawn, fully
    // transparent.
    if (!tile) throw notFound();
    // The next analysis has other points under the same name.
    return reply.type('image/png').header('cache-control', 'no-store').send(tile);
  });
}
