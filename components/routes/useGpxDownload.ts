import { downloadActivityGpx } from '@/lib/activities/gpxDownload';
import { useAction } from '@/lib/ui/useAction';

/** Hands the GPX file of a planned route to an app of the user's choice. */
export const useGpxDownload = (id: number, name: string) =>
  useAction(() => downloadActivityGpx(String(id), name, 'route'), {
    failure: {
      title: 'Download failed',
      message: 'An error occurred while downloading the GPX file.',
      overridesErrorMessage: true,
    },
  });
