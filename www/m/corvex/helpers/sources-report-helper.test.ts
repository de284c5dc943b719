/*
 * Sends reports through `sendReportDialog` and reads back what reached the platform that
 * `startPlatform` provides. Both tests share that one platform and its list of requests, so they
 * look at the latest request or compare counts.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startPlatform } from '../../../../platform/testing';
import { sendReportDialog } from './sources-report-helper';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => (platform = await startPlatform()));
afterAll(() => platform.close());

/**
 * Decodes the latest request's body as form fields. At least one request must have been sent, or
 * reading `body` throws.
 */
const sent = () => Object.fromEntries(new URLSearchParams(platform.sent.at(-1)!.body ?? ''));

it('records what is wrong with a source', async () => {
  await sendReportDialog({ comment: ' No dates \n', sourceKey: '1', sourceName: 'The Ledger' });
  expect(sent()).toMatchObject({ mod: 'sources', action: 'adddiscussiononincident', sourceKey: '1' });
  expect(sent().discussion).toBe(
    'No dates\n-----------\nInformations additionnelles\n\nDocument permalink : N/A\n' +
      'Clé de la source : 1\nNom de la source : The Ledger',
  );
  await sendReportDialog({ comment: 'x', sourceKey: '1', sourceMode: 'RSS' });
  expect(sent().discussion).toMatch(/\nMode de la source : RSS$/);
});

it('says why a report isn’t recorded', async () => {
  // Counted beforehand, so that the check below proves that a comment of mere white space causes
  // no request.
  const count = platform.sent.length;
  await expect(sendReportDialog({ comment: ' \n' })).rejects.toBe('empty-comment');
  expect(platform.sent).toHaveLength(count);
  // The platform refuses it, and then doesn't answer.
  await expect(sendReportDialog({ comment: 'x' })).rejects.toThrow('There is no such source.');
  await platform.fail({ path: 'ajax.php', status: 500 });
  await expect(sendReportDialog({ comment: 'x', sourceKey: '1' })).rejects.toThrow();
});
