let last: Promise<unknown> = Promise.resolve();

/** Sends what the page looks like one change after the other, since the server keeps the one that comes last. */
export function sendInTurn<T>(send: () => Promise<T>): Promise<T> {
  const sending = last.then(send);
  last = sending.catch(() => {});
  return sending;
}
