/** Where the platform listens, by the settings PORT and HOST. */
import { createServer } from 'node:net';

function stop(message) {
  console.error(message);
  process.exit(1);
}

/** Ends the command with a word when the settings can't work. */
export async function freeAddress() {
  // Anybody who reaches the stand-in can sign in as its administrator.
  const { PORT = '8080', HOST: host = '127.0.0.1' } = process.env;
  const port = Number(PORT);
  if (!/^\d+$/.test(PORT) || port < 1 || port > 65_535)
    stop(`PORT must be a number from 1 to 65535, not "${PORT}".`);

  const error = await new Promise((resolve) => {
    const probe = createServer().once('error', resolve);
    probe.listen(port, host, () => probe.close(resolve));
  });
  if (error?.code === 'EADDRINUSE')
    stop(`Port ${port} is taken. Choose another one: PORT=${port + 1} npm start`);
  if (error)
    stop(`Korvane can't listen on ${host}:${port} (${error.code}). Check the settings HOST and PORT.`);
  return { host, port };
}
