import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { apiErrorMessage } from '@/lib/api/client';
import type { SearchOptions } from '@/lib/ui/search';
import { colours } from '@/lib/ui/theme';
import { useSearch } from '@/lib/ui/useSearch';
import { Button } from './Button';
import { useIntoView } from './FormScroll';
import { SearchField } from './SearchField';
import { Text } from './Text';

export interface PickerTexts {
  placeholder: string;
  /** Spoken of the field. */
  label: string;
  clearLabel?: string;
  /** Below the field: before there is enough to search for, beside results, without any, and after a failure. */
  tooShort?: string;
  ready?: string;
  none: string;
  failure: string;
  /** Spoken of the button that searches once more after a failure. */
  again?: string;
}

const LONGEST_TEXT = 200;

interface Props<Item> extends SearchOptions<Item[]> {
  texts: PickerTexts;
  /** Ids that aren't offered: they have been chosen already. */
  without?: readonly string[];
  /** No more are offered: whoever isn't among them is found by more letters. */
  most?: number;
  idOf: (item: Item) => string;
  /** Tells the rows apart where several may share an id. */
  keyOf?: (item: Item) => string;
  row: (item: Item, clear: () => void) => ReactNode;
  autoFocus?: boolean;
  disabled?: boolean;
}

/** A search as you type with its results below, for choosing some of them. */
export function SearchPicker<Item>(props: Props<Item>) {
  const {
    texts,
    without = [],
    most,
    idOf,
    keyOf = idOf,
    row,
    autoFocus,
    disabled,
    ask,
    from = 2,
    waitMs,
  } = props;
  const { text, found, isSearching, error, setText, again } = useSearch({ ask, from, waitMs });
  // What is found stands below the field, where the keyboard or the form's end may hide it.
  const isAnswered = !isSearching && (found !== undefined || error !== undefined);
  const picker = useIntoView(isAnswered ? text : null);
  const offered = found?.filter((item) => !without.includes(idOf(item))).slice(0, most) ?? [];
  const help = (): string | undefined => {
    if (error) return apiErrorMessage(error, texts.failure);
    if (text.trim().length < from) return texts.tooShort;
    return isSearching || offered.length > 0 ? texts.ready : texts.none;
  };
  const line = help();
  return (
    <View ref={picker} style={styles.picker}>
      <SearchField
        label={texts.label}
        placeholder={texts.placeholder}
        maxLength={LONGEST_TEXT}
        clearLabel={texts.clearLabel}
        text={text}
        onChangeText={setText}
        isSearching={isSearching}
        hasFailed={error !== undefined}
        autoFocus={autoFocus}
        disabled={disabled}
      />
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
          spoken={texts.again ?? 'Try the search again'}
          onPress={again}
        />
      )}
      {offered.map((item) => (
        <View key={keyOf(item)}>{row(item, () => setText(''))}</View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  picker: { gap: 4 },
  help: { paddingHorizontal: 4, paddingVertical: 6, color: colours.muted, fontSize: 13, lineHeight: 18 },
  error: { color: colours.error },
});
