import { expect, test } from 'vitest';
import { forgetAccount } from '@/lib/session/onAccountChange';
import { createReportDraft, forgetReport, keepReport, keptReport } from './reportDraft';

test('a report is kept while it is unsent and has something that the user has added', async () => {
  const draft = createReportDraft({ from: 'fell', prefill: 'Fell: Skiddaw' });
  keepReport(draft);
  expect(keptReport()).toBeNull();
  draft.store.setState({ description: 'Fell: Skiddaw is higher than that.' });
  expect(keptReport()).toBe(draft);
  await draft.screenshots.lockWhile(async () => expect(keptReport()).toBeNull());
  forgetAccount();
  expect(keptReport()).toBeNull();
});

test('a report that fails to send comes back, even if another one was written and sent meanwhile', async () => {
  const failing = createReportDraft({ from: 'feed' });
  keepReport(failing);
  failing.store.setState({ description: 'The map is upside down.' });
  await failing.screenshots.lockWhile(async () => {
    const other = createReportDraft({ from: 'fell' });
    keepReport(other);
    other.store.setState({ description: 'Skiddaw is higher than that.' });
    expect(keptReport()).toBe(other);
    forgetReport(other);
  });
  expect(keptReport()).toBe(failing);
});
