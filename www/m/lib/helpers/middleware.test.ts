/*
 * Drives a chain by hand: the first step stores its `next` instead of calling it, which shows that
 * nothing after it runs until then.
 */
import { expect, test } from 'vitest';
import Middleware from './middleware';

test('steps run in their order, each when the one before lets it', () => {
  const chain = new Middleware<[name: string]>();
  const seen: unknown[] = [];
  chain.go('none', (...args) => seen.push(args));
  expect(seen.splice(0)).toEqual([['none']]);

  let release = () => {};
  chain.use((name, next) => {
    seen.push(`1 ${name}`);
    release = () => next('lost');
  });
  chain.use((name, next) => {
    seen.push(`2 ${name}`);
    next('result');
  });
  chain.go('page', (...args) => seen.push(args));
  expect(seen).toEqual(['1 page']);
  release();
  // What a step passes on reaches only the final function, and only from the last step, so "lost"
  // is dropped.
  expect(seen).toEqual(['1 page', '2 page', ['page', 'result']]);
});
