import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';
import { readStored } from '@/lib/storage/accountKeys';
import { type AccentName, accentColours, findAccent } from '@/lib/ui/theme';
import { secureStore } from '@/platform/secureStore';

export interface AppTheme {
  accentName: AccentName;
  accent: string;
  accentFaint: string;
  accentBorder: string;
  setAccent: (name: AccentName) => void;
}

// Stored once for the phone, not per account.
const ACCENT_KEY = '@scarrowden_accent';

const AppThemeContext = createContext<AppTheme>({
  accentName: 'gold',
  ...accentColours('gold'),
  setAccent: () => {},
});

export const useAppTheme = () => useContext(AppThemeContext);

export function AppThemeProvider({ children }: { children: ReactNode }) {
  const [stored, setStored] = useState<AccentName>('green1');
  const [chosen, setChosen] = useState<AccentName | null>(null);
  useEffect(() => {
    void readStored(ACCENT_KEY).then((name) => {
      const accent = findAccent(name);
      if (accent) setStored(accent.name);
    });
  }, []);

  const accentName = chosen ?? stored;
  const setAccent = (name: AccentName) => {
    setChosen(name);
    secureStore.set(ACCENT_KEY, name).catch(() => {});
  };
  return (
    <AppThemeContext value={{ accentName, ...accentColours(accentName), setAccent }}>
      {children}
    </AppThemeContext>
  );
}
