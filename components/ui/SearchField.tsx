import SearchIcon from 'lucide-react-native/icons/search';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, type TextInputProps, View } from 'react-native';
import { colours } from '@/lib/ui/theme';
import { FIELD_BOX } from './fieldBox';
import { IconButton } from './IconButton';
import { Spinner } from './Spinner';
import { TextInput } from './Text';

interface Props
  extends Pick<
    TextInputProps,
    'placeholder' | 'autoFocus' | 'autoCapitalize' | 'maxLength' | 'onSubmitEditing'
  > {
  /** For screen readers. */
  label: string;
  text: string;
  onChangeText: (text: string) => void;
  clearLabel?: string;
  isSearching?: boolean;
  hasFailed?: boolean;
  disabled?: boolean;
}

/** A search field, with a spinner while the search runs and a button that clears it. */
export function SearchField(props: Props) {
  const { label, text, clearLabel = 'Clear search', isSearching, hasFailed, disabled, ...input } = props;
  return (
    <View style={[styles.field, hasFailed && styles.failed, disabled && styles.disabled]}>
      <SearchIcon size={18} color={colours.muted} />
      <TextInput
        role="searchbox"
        aria-label={label}
        value={text}
        editable={!disabled}
        autoCapitalize="none"
        autoCorrect={false}
        returnKeyType="search"
        {...input}
        style={styles.input}
      />
      {isSearching ? (
        <View style={styles.end}>
          <Spinner isIcon colour={colours.leaf} />
        </View>
      ) : (
        text !== '' && (
          <IconButton
            Icon={X}
            label={clearLabel}
            size={18}
            disabled={disabled}
            onPress={() => props.onChangeText('')}
          />
        )
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { ...FIELD_BOX, minHeight: 48, paddingLeft: 14 },
  failed: { borderColor: colours.error },
  disabled: { opacity: 0.5 },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 46,
    paddingHorizontal: 0,
    paddingVertical: 10,
    fontSize: 16,
    color: colours.text,
  },
  end: { width: 44 },
});
