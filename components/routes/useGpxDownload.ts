import { shareGpxOfActivity } from '@/lib/routes/gpxFiles';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';

/** Hands the GPX file of a planned route to an app of the user's choice. */
export const useGpxDownload = (id: number, name: string) =>
  useAction(
    async () => {
      const notice = await shareGpxOfActivity(id, name);
      if (notice) await dialog.tell(notice.title, notice.message);
    },
    {
      failure: {
        title: 'Download failed',
        message: 'An error occurred while downloading the GPX file.',
        isFixed: true,
      },
    },
  );
