import { expect, test } from 'vitest';
import { forgetAccount } from '@/lib/session/onAccountChange';
import { createReportDraft, keepReport, keptReport } from './reportDraft';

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
