import SearchIcon from 'lucide-react-native/icons/search';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { apiErrorMessage } from '@/lib/api/client';
import type { SearchOptions } from '@/lib/ui/search';
import { colours } from '@/lib/ui/theme';
import { useSearch } from '@/lib/ui/useSearch';
import { Button } from './Button';
import { useScrollIntoView } from './FormScroll';
import { IconButton } from './IconButton';
import { SearchField } from './SearchField';
import { Text } from './Text';

export interface PickerTexts {
  placeholder: string;
  /** What screen readers call the field. */
  label: string;
  clearLabel?: string;
  /** What screen readers call the search button. With it, the picker no longer searches at each keystroke. */
  button?: string;
  /** Texts below the field: while the text is too short, with results, without any, and after a failure. */
  tooShort?: string;
  ready?: string;
  none: string;
  failure: string;
  /** What screen readers say for the "Try again" button. */
  retrySpoken?: string;
}

const MAX_TEXT_LENGTH = 200;

interface Props<Item> extends SearchOptions<Item[]> {
  texts: PickerTexts;
  /** The ids of items to leave out, because the user has already chosen them. */
  without?: readonly string[];
  /** Shows at most this many results. The user can type more letters to find the others. */
  max?: number;
  idOf: (item: Item) => string;
  /** A unique key for each row, if several items can have the same id. */
  keyOf?: (item: Item) => string;
  /** `clear` ends the search. `clearText` leaves the other results. */
  row: (item: Item, clear: () => void, clearText: () => void) => ReactNode;
  autoFocus?: boolean;
  disabled?: boolean;
}

/** A search, as you type or with a button, with results below the field to choose from. */
export function SearchPicker<Item>(props: Props<Item>) {
  const {
    texts,
    without = [],
    max,
    idOf,
    keyOf = idOf,
    row,
    autoFocus,
    disabled,
    ask,
    minLength = 2,
    waitMs,
  } = props;
  const { text, found, isSearching, error, setText, clearText, retry } = useSearch({
    ask,
    minLength,
    waitMs: texts.button ? null : waitMs,
  });
  const isTooShort = text.trim().length < minLength;
  // Scroll the results into view: they are below the field, where the keyboard may hide them.
  const isAnswered = !isSearching && (found !== undefined || error !== undefined);
  const picker = useScrollIntoView(isAnswered ? text : null);
  const offered = found?.filter((item) => !without.includes(idOf(item))).slice(0, max) ?? [];
  const help = (): string | undefined => {
    if (error) return apiErrorMessage(error, texts.failure);
    if (isTooShort) return texts.tooShort;
    return isAnswered && offered.length === 0 ? texts.none : texts.ready;
  };
  const line = help();
  return (
    <View ref={picker} style={styles.picker}>
      <View style={styles.row}>
        <View style={styles.field}>
          <SearchField
            label={texts.label}
            placeholder={texts.placeholder}
            maxLength={MAX_TEXT_LENGTH}
            clearLabel={texts.clearLabel}
            text={text}
            onChangeText={setText}
            onSubmitEditing={texts.button ? retry : undefined}
            isSearching={isSearching && !texts.button}
            hasFailed={error !== undefined}
            autoFocus={autoFocus}
            disabled={disabled}
          />
        </View>
        {texts.button && (
          <IconButton
            Icon={SearchIcon}
            label={texts.button}
            colour={colours.white}
            isBusy={isSearching}
            disabled={disabled || isTooShort}
            onPress={retry}
            style={styles.button}
          />
        )}
      </View>
      {line && (
        <Text role={error ? 'alert' : undefined} style={[styles.help, error !== undefined && styles.error]}>
          {line}
        </Text>
      )}
      {error !== undefined && (
        <Button
          kind="outline"
          size="small"
          label="Try again"
          spoken={texts.retrySpoken ?? 'Try the search again'}
          onPress={retry}
        />
      )}
      {offered.map((item) => (
        <View key={keyOf(item)}>{row(item, () => setText(''), clearText)}</View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  picker: { gap: 4 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  field: { flex: 1 },
  button: { width: 48, height: 48, borderRadius: 14, backgroundColor: colours.action },
  help: { paddingHorizontal: 4, paddingVertical: 6, color: colours.muted, fontSize: 13, lineHeight: 18 },
  error: { color: colours.error },
});
