import { useBackKey } from '@/platform/backKey';
import { navigation } from '@/platform/navigation';

interface Options {
  /** What opened the page. With "saved-guides", the way back leads to the list of saved guides. */
  from: string;
  /** The button's text in all other cases. */
  label: string;
  /** What screen readers say instead of the label. */
  place?: string;
  /** Where to go if there is no screen to go back to. */
  fallbackRoute: string;
}

/** The way back from a page of the guides. The button on the page and the phone's back key do the same. */
export function useGuideBack({ from, label, place = label, fallbackRoute }: Options) {
  const isSaved = from === 'saved-guides';
  const goBack = () => (isSaved ? navigation.backTo('/guides/saved') : navigation.back(fallbackRoute));
  useBackKey(() => {
    goBack();
    return true;
  });
  return {
    label: isSaved ? 'Saved Guides' : label,
    spoken: `Back to ${isSaved ? 'Saved Guides' : place}`,
    onPress: goBack,
  };
}
