import { jsonBody } from '@/lib/api/client';
import { summitLogged } from '@/lib/changes/summitLogged';
import { requestAsUser } from '@/lib/session/asUser';
import { createEdits } from '@/lib/ui/edits';
import { dialog } from '@/platform/dialog';
import type { HillListFell } from './hillRow';

type SummitFields = Pick<HillListFell, 'isBagged' | 'isManual' | 'baggedAt'>;

/** Summits that the user has just logged or removed by hand, applied to every list that shows the hill. */
export const summitEdits = createEdits<SummitFields>();

/**
 * Logs a summit by hand, or removes one that was logged by hand. Lists update once the service has confirmed the
 * change. Returns the change in the number of summited hills.
 */
export async function toggleManualSummit(hill: HillListFell): Promise<number> {
  const { id, slug, isBagged, isManual } = hill;
  if (isBagged && !isManual) {
    await dialog.tell(
      'Summited on a walk',
      'This fell was summited via an activity. To remove it, please delete or edit the activity.',
    );
    return 0;
  }
  const body = { slug, fellId: Number(id) };
  await requestAsUser('/fells/bag', jsonBody(body, isManual ? 'DELETE' : 'POST'));
  summitEdits.update(
    id,
    isManual
      ? { isBagged: false, isManual: false, baggedAt: null }
      : { isBagged: true, isManual: true, baggedAt: new Date().toISOString() },
  );
  summitLogged.emit();
  return isManual ? -1 : 1;
}
