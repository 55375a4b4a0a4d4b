import type { LucideIcon } from 'lucide-react-native';
import Activity from 'lucide-react-native/icons/activity';
import Bell from 'lucide-react-native/icons/bell';
import Download from 'lucide-react-native/icons/download';
import Dumbbell from 'lucide-react-native/icons/dumbbell';
import Globe from 'lucide-react-native/icons/globe';
import KeyRound from 'lucide-react-native/icons/key-round';
import Lock from 'lucide-react-native/icons/lock';
import Plug from 'lucide-react-native/icons/plug';
import Shield from 'lucide-react-native/icons/shield';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import User from 'lucide-react-native/icons/user';
import UserPlus from 'lucide-react-native/icons/user-plus';

export type SettingsSectionKey =
  | 'account'
  | 'security'
  | 'profile'
  | 'physical'
  | 'invite'
  | 'notifications'
  | 'activity'
  | 'connected'
  | 'privacy'
  | 'zones'
  | 'data'
  | 'danger';

interface SettingsSection {
  label: string;
  text: string;
  Icon: LucideIcon;
}

/** In the order of the menu. */
export const SETTINGS_SECTIONS = new Map<SettingsSectionKey, SettingsSection>([
  ['account', { label: 'Account', text: 'Name, email and profile photo', Icon: User }],
  ['security', { label: 'Password & Security', text: 'Password and sign-out controls', Icon: KeyRound }],
  ['profile', { label: 'Public Profile', text: 'Bio, location, visible sections', Icon: Globe }],
  ['physical', { label: 'Physical Info', text: 'Weight, height, age — private', Icon: Dumbbell }],
  ['invite', { label: 'Invite Friends', text: 'Share Scarrowden with friends', Icon: UserPlus }],
  ['notifications', { label: 'Notifications', text: 'Push and email preferences', Icon: Bell }],
  ['activity', { label: 'Activity & Units', text: 'Metric vs imperial, page sections', Icon: Activity }],
  ['connected', { label: 'Connected Apps', text: 'Strava and third-party integrations', Icon: Plug }],
  ['privacy', { label: 'Privacy', text: 'Visibility, online status, blocked members', Icon: Lock }],
  ['zones', { label: 'Privacy Zones', text: 'Hide sensitive start/end points', Icon: Shield }],
  ['data', { label: 'Your Data', text: 'Download a copy of your account', Icon: Download }],
  ['danger', { label: 'Danger Zone', text: 'Delete account, recently deleted', Icon: TriangleAlert }],
]);

/** Finds the section that a link or parameter names. Null if there is none. */
export const sectionNamed = (word: string): SettingsSectionKey | null =>
  SETTINGS_SECTIONS.has(word as SettingsSectionKey) ? (word as SettingsSectionKey) : null;
