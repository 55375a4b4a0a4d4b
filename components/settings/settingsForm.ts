import { createContext, use, useEffect, useRef, useState } from 'react';
import { rememberPrivateByDefault } from '@/lib/account/privacyDefault';
import { jsonBody } from '@/lib/api/client';
import { profileChanged } from '@/lib/changes/profileChanged';
import { createRequestQueue, fetchJsonAsUser, requestAsUser } from '@/lib/session/asUser';
import {
  type AccountSettings,
  readAccountSettings,
  type SECTION_FIELDS,
  saveBody,
} from '@/lib/settings/accountSettings';
import { NEW_ZONE, type ZoneTexts } from '@/lib/settings/forms';
import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';
import { dialog } from '@/platform/dialog';
import type { SettingsSectionKey } from './sections';
import { useStravaLink } from './useStravaLink';

const NO_DRAFTS = { currentPassword: '', newPassword: '', confirmation: '', zone: NEW_ZONE };

type Saved = keyof typeof SECTION_FIELDS;

/**
 * Runs loads and saves one after another. Otherwise a load could return the settings from before a running
 * save, and the next save would restore them.
 */
const enqueue = createRequestQueue();

/**
 * What all sections of the settings share: the saved settings, the user's changes, and texts typed in sections
 * that are closed at the moment. All of it is dropped when the user leaves the settings.
 */
export function useNewSettingsForm(openSection: (section: SettingsSectionKey | null) => void) {
  const { value, error, reload, change } = useLoad('account settings', async (signal) => {
    const settings = readAccountSettings(
      await enqueue(() => fetchJsonAsUser('/account/settings', { signal })),
    );
    return { settings, isPrivateByDefault: settings.activitiesPrivateByDefault };
  });
  const strava = useStravaLink();
  const [drafts, setDrafts] = useState(NO_DRAFTS);
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  /** Tells the user about a success, but not once they have left the settings. */
  function announce(title: string, message: string) {
    if (isOpen.current) void dialog.tell(title, message);
  }

  const save = useAction(
    async (body: object) => {
      await enqueue(() => requestAsUser('/account/settings', jsonBody(body, 'PATCH')));
      profileChanged.emit();
      if ('activitiesPrivateByDefault' in body) {
        const isPrivateByDefault = body.activitiesPrivateByDefault === true;
        change((before) => ({ ...before, isPrivateByDefault }));
        await rememberPrivateByDefault(isPrivateByDefault);
      }
      announce('Saved', 'Your settings have been updated.');
    },
    { failure: { title: 'Error', message: 'Failed to save. Please try again.' } },
  );

  return {
    value,
    error,
    reload,
    form: value && {
      ...value,
      edit: (part: Partial<AccountSettings>) =>
        change((before) => ({ ...before, settings: { ...before.settings, ...part } })),
      isSaving: save.isBusy,
      save: save.run,
      saveSection: (section: Saved) => save.run(saveBody(section, value.settings)),
      drafts,
      draft: (part: Partial<typeof NO_DRAFTS>) => setDrafts((before) => ({ ...before, ...part })),
      /** Changes only the given fields. The phone's position may arrive while the user types the label. */
      draftZone: (part: Partial<ZoneTexts>) =>
        setDrafts((before) => ({ ...before, zone: { ...before.zone, ...part } })),
      strava,
      openSection,
      announce,
    },
  };
}

export type SettingsForm = NonNullable<ReturnType<typeof useNewSettingsForm>['form']>;

export const SettingsFormContext = createContext<SettingsForm | null>(null);

/** Only for components inside `SettingsFormContext`, such as the sections of the settings. */
export const useSettingsForm = (): SettingsForm => use(SettingsFormContext)!;
