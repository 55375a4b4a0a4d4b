import { useBackKey } from '@/platform/backKey';
import { navigation } from '@/platform/navigation';

interface Options {
  /** What opened the page: the list of saved guides is returned to by its name. */
  from: string;
  /** What the way back is called otherwise, and where it leads when there is no screen to go back to. */
  label: string;
  /** Spoken, where there is more to say. */
  place?: string;
  otherwise: string;
}

/** The way back from a page of the guides, the same for the arrow on it and for the phone's back key. */
export function useGuideBack({ from, label, place = label, otherwise }: Options) {
  const isSaved = from === 'saved-guides';
  const goBack = () => (isSaved ? navigation.backTo('/guides/saved') : navigation.back(otherwise));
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
