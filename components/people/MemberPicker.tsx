import { type PickerTexts, SearchPicker } from '@/components/ui/SearchPicker';
import { type MemberSummary, normaliseMemberList } from '@/lib/api/members';
import { isObject } from '@/lib/api/read';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { MemberRow } from './MemberRow';

const MAX_MEMBERS = 1000;

const TEXTS: PickerTexts = {
  label: 'Search walkers',
  placeholder: 'Search walkers…',
  clearLabel: 'Clear member search',
  tooShort: 'Type at least 2 characters to search.',
  none: 'No walkers found.',
  failure: 'Member search is unavailable. Please try again.',
  retrySpoken: 'Try member search again',
};

interface Props {
  /** The address of the search request, with {text} in place of the search text. */
  path?: string;
  /** Reads the list of people from the reply. */
  read?: typeof normaliseMemberList;
  texts?: Partial<PickerTexts>;
  waitMs?: number;
  without?: readonly string[];
  max?: number;
  onPick: (member: MemberSummary) => void;
  /** What screen readers say for a row, such as "Start conversation with Moira". */
  rowLabel: (name: string) => string;
  /** Shown at the end of a row: an icon, or a spinner while the choice is being sent. */
  rowEnd?: (member: MemberSummary) => React.ReactNode;
  /** Clears the search after each choice. With "text", the other results stay. */
  clearsOnPick?: boolean | 'text';
  autoFocus?: boolean;
  disabled?: boolean;
}

/** Finds members by name. */
export function MemberPicker({
  path = '/users?q={text}',
  read = normaliseMemberList,
  texts,
  onPick,
  rowLabel,
  rowEnd,
  clearsOnPick,
  disabled,
  ...rest
}: Props) {
  return (
    <SearchPicker
      {...rest}
      texts={{ ...TEXTS, ...texts }}
      disabled={disabled}
      ask={async (text, signal) => {
        const reply = await fetchJsonAsUser(path.replace('{text}', encodeURIComponent(text)), { signal });
        return read(isObject(reply) ? reply.users : reply, MAX_MEMBERS);
      }}
      idOf={({ id }) => id}
      row={(member, clear, clearText) => (
        <MemberRow
          member={member}
          label={rowLabel(member.name)}
          end={rowEnd?.(member)}
          disabled={disabled}
          onPress={() => {
            onPick(member);
            if (clearsOnPick === 'text') clearText();
            else if (clearsOnPick) clear();
          }}
        />
      )}
    />
  );
}
