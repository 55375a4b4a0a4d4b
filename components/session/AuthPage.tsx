import type { ReactNode } from 'react';
import { KeyboardAvoidingView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { FormScroll } from '@/components/ui/FormScroll';
import { ScarrowdenLockup } from '@/components/ui/ScarrowdenLockup';
import { ACCESSIBLE_FONT_SCALE_LIMIT, FontScaleLimit } from '@/components/ui/Text';
import { TopoBackground } from '@/components/ui/TopoBackground';
import { AUTH_SCREEN_PALETTE as colours } from './palette';

interface Props {
  /** The space above the logo. A short page needs more of it. */
  topSpace: number;
  children: ReactNode;
}

/** The page around the sign-in form and the sign-up form, with the logo at the top. */
export function AuthPage({ topSpace, children }: Props) {
  const { top, bottom } = useSafeAreaInsets();
  return (
    <View style={styles.page}>
      <TopoBackground />
      <KeyboardAvoidingView behavior="padding" style={styles.fill}>
        <FormScroll
          contentContainerStyle={[styles.column, { paddingTop: top + topSpace, paddingBottom: bottom + 24 }]}
        >
          <View style={styles.badge}>
            <ScarrowdenLockup />
          </View>
          <FontScaleLimit value={ACCESSIBLE_FONT_SCALE_LIMIT}>{children}</FontScaleLimit>
        </FormScroll>
      </KeyboardAvoidingView>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colours.bg },
  fill: { flex: 1 },
  column: { flexGrow: 1, width: '100%', maxWidth: 560, alignSelf: 'center', paddingHorizontal: 20 },
  badge: {
    alignSelf: 'center',
    paddingVertical: 12,
    paddingHorizontal: 20,
    borderRadius: 22,
    borderWidth: 1,
    borderColor: colours.greenBorder,
    backgroundColor: '#1c1c1c',
    boxShadow: '0 8px 32px rgba(93,122,82,0.28)',
  },
});
