/*
 * Runs `ask` and `change` against a test platform, which each test starts before its first
 * request. One test compares the change count around both calls; the other feeds rejected requests
 * to `reasonOf` and `violationsOf`.
 */
import { expect, it } from 'vitest';
import { startPlatform } from '../../../platform/testing';
import { countChanges, restUrl } from './mvc';
import { ask, change, reasonOf, violationsOf } from './server';

it('takes only a change for one, whatever the method', async () => {
  await startPlatform();
  const before = countChanges();
  // A POST sent by `ask` never reaches `noteChange`, so the count must stay.
  const preview = { method: 'POST', json: { name: 'Weekly' } } as const;
  await ask(restUrl('/newsletter-templates/preview'), preview);
  expect(countChanges()).toBe(before);
  await change(restUrl('/hashtags'), { json: { value: 'tidalpower' } });
  expect(countChanges()).toBe(before + 1);
});

it('fails with the reason that the server gives, in whichever form', async () => {
  const platform = await startPlatform();
  const refusal = async (url: string, status: number, body: object) => {
    await platform.fail({ path: url, status, body, times: 1 });
    // Turns the rejection into a value to inspect.
    return change(url).catch((failure: unknown) => failure);
  };
  const violations = [{ propertyPath: 'name', message: 'This name is taken.' }];
  // Violations win over the description, so "name: …" must not come back.
  const refused = await refusal('/rest/hashtags', 422, { 'hydra:description': 'name: …', violations });
  expect(violationsOf(refused)).toEqual(violations);
  expect(reasonOf(refused)).toBe('This name is taken.');

  expect(reasonOf(await refusal('/rest/hashtags', 400, { 'hydra:description': 'Too many.' }))).toBe(
    'Too many.',
  );
  // Status 200 still rejects, because `respType` is "error".
  const classic = { respType: 'error', YUIParam: { error: 'The subject is closed.' } };
  expect(reasonOf(await refusal('/ajax.php', 200, classic))).toBe('The subject is closed.');
  // Without a body, parsing fails and the reason is empty.
  expect(reasonOf({ status: 0 })).toBe('');
});
