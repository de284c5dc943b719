/*
 * Checks the order in which `sendInTurn` starts its sends: each one logs its name when called, and
 * the first stays pending until the test rejects it.
 */
import { expect, it } from 'vitest';
import { sendInTurn } from './in-turn';

it('sends the changes of one thing one after the other, also after a failure, and those of others at once', async () => {
  const log: string[] = [];
  let refuse = (_reason: Error) => {};
  const first = new Promise<void>((_resolve, reject) => (refuse = reject));
  const send = (name: string, answer?: Promise<void>) => () => {
    log.push(name);
    return answer ?? Promise.resolve();
  };
  const sent = [sendInTurn('a', send('a1', first)), sendInTurn('a', send('a2')), sendInTurn('b', send('b1'))];
  // Both first sends run synchronously inside `sendInTurn`; "a2" is missing because it hangs on
  // the settling of "a1".
  expect(log).toEqual(['a1', 'b1']);
  refuse(new Error('refused'));
  await expect(sent[0]).rejects.toThrow('refused');
  await sent[1];
  expect(log).toEqual(['a1', 'b1', 'a2']);
});
