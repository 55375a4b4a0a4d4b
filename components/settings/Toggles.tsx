import { Rows } from '@/components/ui/Rows';
import { ToggleRow } from '@/components/ui/ToggleRow';
import type { Flag } from '@/lib/settings/accountSettings';
import { useSettingsForm } from './settingsForm';

export type Toggle = [flag: Flag, label: string, text: string];

/** Switches that take effect when the user saves the section. */
export function Toggles({ rows, offBadge }: { rows: Toggle[]; offBadge?: string }) {
  const { settings, edit } = useSettingsForm();
  return (
    <Rows>
      {rows.map(([flag, label, text]) => (
        <ToggleRow
          key={flag}
          label={label}
          text={text}
          isOn={settings[flag]}
          badge={settings[flag] ? undefined : offBadge}
          onChange={(isOn) => edit({ [flag]: isOn })}
        />
      ))}
    </Rows>
  );
}
