/*
 * Checks that a nested template doesn't end the outer block early, and that the template comes
 * first although the script precedes it.
 */
import { expect, it } from 'vitest';
import { cutSource } from './source';

it('cuts a component into its blocks, the whole template included', () => {
  const template = '<template>\n<template v-if="a">1</template>\n</template>';
  const script = '<script setup lang="ts">\nconst a = 1;\n</script>';
  expect(Object.entries(cutSource(`${script}\n\n${template}\n`))).toEqual([
    ['template', template],
    ['script', script],
  ]);
});
