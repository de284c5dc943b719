/*
 * Registers an onSend hook that swaps a textual 200 answer for a Brotli or gzip stream of it,
 * Brotli first when the request accepts both; anything else passes unchanged.
 */
import { Readable } from 'node:stream';
import { constants, createBrotliCompress, createGzip } from 'node:zlib';
import type { FastifyInstance } from 'fastify';

const TEXT = /json|text|javascript|svg|font\/ttf/;
const WORTH_IT = 1000;

/** Sends texts compressed, as every real server does. */
export function addCompression(app: FastifyInstance): void {
  app.addHook('onSend', async (request, reply, payload) => {
    const type = String(reply.getHeader('content-type') ?? '');
    const accepted = String(request.headers['accept-encoding'] ?? '');
    const encoding = /\bbr\b/.test(accepted) ? 'br' : /\bgzip\b/.test(accepted) ? 'gzip' : null;
    // A stream's length isn't known here, so it is compressed whatever its size.
    const small = (typeof payload === 'string' || Buffer.isBuffer(payload)) && payload.length < WORTH_IT;
    if (!encoding || !payload || small || !TEXT.test(type) || reply.statusCode !== 200) return payload;
    reply.header('content-encoding', encoding);
    reply.header('vary', [reply.getHeader('vary') ?? [], 'accept-encoding'].flat().join(', '));
    // The length was that of the uncompressed payload.
    reply.removeHeader('content-length');
    const compress =
      encoding === 'gzip'
        ? createGzip()
        : createBrotliCompress({ params: { [constants.BROTLI_PARAM_QUALITY]: 5 } });
    const source = payload instanceof Readable ? payload : Readable.from([payload]);
    // pipe() doesn't pass errors on: without this, a failed source would leave the answer open.
    source.on('error', (error) => compress.destroy(error));
    return source.pipe(compress);
  });
}
