/*
 * Finds the site's pages, examples and views by short paths, and loads each through a lazy import.
 * An unknown path gives a rejected promise instead of throwing.
 */
import type { Component } from 'vue';
import { lazy } from '@/lib/lazy';
import type { ViewClass } from '@/lib/mvc';

/** Pages name each other, their examples and their views by their paths. */
function byPath<Value>(files: Record<string, () => Promise<{ default: Value }>>) {
  // The leading folder and the last ending go: "../pages/guides/intro.md" becomes "guides/intro",
  // but "../pages/a/b.view.ts" becomes "a/b.view".
  const loaders = new Map(
    Object.entries(files).map(([file, load]) => [file.replaceAll(/^\.\.\/\w+\/|\.\w+$/g, ''), lazy(load)]),
  );
  return (path: string): Promise<Value> =>
    loaders.get(path)?.() ?? Promise.reject(new Error(`The documentation has no file "${path}"`));
}

export const loadPage = byPath(import.meta.glob<{ default: Component }>('../pages/**/*.md'));
export const loadExample = byPath(import.meta.glob<{ default: Component }>('../examples/**/*.vue'));
export const loadView = byPath(import.meta.glob<{ default: ViewClass }>('../pages/**/*.view.ts'));
