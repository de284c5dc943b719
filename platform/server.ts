import { createPlatform } from './platform';

const flags = new Set(process.argv.slice(2));
const app = await createPlatform({ dev: flags.has('--dev'), test: flags.has('--test') });
const port = Number(process.env.PORT ?? 8080);

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.on(signal, () => void app.close().then(() => process.exit(0)));
}
try {
  await app.listen({ port, host: '0.0.0.0' });
} catch (error) {
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
  console.error(`Port ${port} is taken. Choose another one: PORT=8081 npm start`);
  process.exit(1);
}
console.log(`Korvane is ready on http://localhost:${port}`);
