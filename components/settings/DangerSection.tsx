import Trash2 from 'lucide-react-native/icons/trash-2';
import { useState } from 'react';
import { Button } from '@/components/ui/Button';
import { MenuRow } from '@/components/ui/MenuRow';
import { Rows } from '@/components/ui/Rows';
import { navigation } from '@/platform/navigation';
import { DeleteAccountSheet } from './DeleteAccountSheet';
import { SectionPage } from './SectionPage';

export function DangerSection() {
  const [isDeleting, setDeleting] = useState(false);
  return (
    <SectionPage>
      <Rows>
        <MenuRow
          Icon={Trash2}
          label="Recently Deleted"
          text="View and restore recently deleted activities"
          onPress={() => navigation.push('/account/deleted')}
        />
      </Rows>
      <Button
        kind="danger"
        Icon={Trash2}
        label="Delete My Account"
        spoken="Delete my account"
        onPress={() => setDeleting(true)}
      />
      <DeleteAccountSheet visible={isDeleting} onClose={() => setDeleting(false)} />
    </SectionPage>
  );
}
