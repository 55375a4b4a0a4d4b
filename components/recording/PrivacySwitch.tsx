import Globe from 'lucide-react-native/icons/globe';
import Lock from 'lucide-react-native/icons/lock';
import { Card } from '@/components/ui/Card';
import { ToggleRow } from '@/components/ui/ToggleRow';
import { colours } from '@/lib/ui/theme';

interface Props {
  isPrivate: boolean;
  onChange: (isPrivate: boolean) => void;
}

export function PrivacySwitch({ isPrivate, onChange }: Props) {
  return (
    <Card isRaised>
      <ToggleRow
        Icon={isPrivate ? Lock : Globe}
        colour={isPrivate ? colours.warning : colours.good}
        label={isPrivate ? 'Private' : 'Public'}
        text={isPrivate ? 'Only visible to you' : 'Visible to everyone'}
        spoken="Make activity private"
        isOn={isPrivate}
        onChange={onChange}
      />
    </Card>
  );
}
