/*
 * Checks both helpers for plain scripts: subclasses made from a bare object of members, and
 * modules that are built on demand from the modules they need.
 */
import { expect, it, vi } from 'vitest';
import { Definitions, extendClass } from './extensions';

it('a plain script extends a class, and an extension of it', () => {
  class Base {
    /**
     * Runs inside the constructor, so the test also shows that added members are on the prototype
     * before an instance is made.
     */
    readonly said = this.say();
    say(): string {
      return 'base';
    }
  }
  const saying = (Parent: typeof Base, word: string) =>
    extendClass(Parent, {
      say() {
        return `${Parent.prototype.say.call(this)} ${word}`;
      },
    });
  expect(new (saying(saying(Base, 'feed'), 'login'))().said).toBe('base feed login');
  expect(new Base().said).toBe('base');
});

it('a module is made once, of what it needs; a circle and a failure reject, and the failure is not kept', async () => {
  const definitions = new Definitions((id) => `our ${id}`);
  const factory = vi.fn((...needed: unknown[]) => needed.join(' + '));
  definitions.define('feed', ['base', 'texts'], factory);
  // Defined after the module that needs it: needs are looked up on loading, so the order of
  // definitions doesn't matter.
  definitions.define('base', ['form'], (form) => `base on ${String(form)}`);
  expect(await Promise.all([definitions.load('feed'), definitions.load('feed')])).toEqual(
    Array(2).fill('base on our form + our texts'),
  );
  expect(factory).toHaveBeenCalledOnce();

  definitions.define('hen', ['egg'], () => 'hen');
  definitions.define('egg', ['hen'], () => 'egg');
  await expect(definitions.load('hen')).rejects.toThrow('needs itself');
  // Breaks the circle. Had the earlier rejection been kept, "hen" would still fail here.
  definitions.define('egg', [], () => 'egg');
  expect(await definitions.load('hen')).toBe('hen');
});
