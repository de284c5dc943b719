/*
 * Starts the platform at the address that freeAddress gives, in the modes set by command-line
 * flags, and closes it before exiting on SIGINT or SIGTERM.
 */
import { freeAddress } from '../tools/address.js';
import { createPlatform } from './platform';

const flags = new Set(process.argv.slice(2));
const { host, port } = await freeAddress();
const app = await createPlatform({ dev: flags.has('--dev'), test: flags.has('--test') });

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.on(signal, () => void app.close().then(() => process.exit(0)));
}
await app.listen({ host, port });
console.log(`Korvane is ready on http://${host === '127.0.0.1' ? 'localhost' : host}:${port}`);
