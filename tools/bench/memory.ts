import type { CDPSession, Page } from '@playwright/test';

/** What the page still holds once it has come to rest and its rubbish is collected. */
export async function kept(page: Page, session: CDPSession) {
  await page.waitForTimeout(1500);
  for (let turn = 0; turn < 3; turn++) await session.send('HeapProfiler.collectGarbage');
  const { nodes, jsEventListeners: listeners } = await session.send('Memory.getDOMCounters');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  return { nodes, listeners, kilobytes: usedSize / 1024 };
}
