export type PermissionName = 'location' | 'background' | 'notifications' | 'photos';

/** Android asks once more after a refusal, and never again after the second. */
const MOST_QUESTIONS = 2;

/** What the user has allowed, as the phone keeps it. */
export interface PermissionState {
  granted: Set<PermissionName>;
  refusals: Partial<Record<PermissionName, number>>;
  /** The user's answers from now on; everything else is allowed. */
  refuses: Set<PermissionName>;
  /** The questions that the user has seen. */
  asked: PermissionName[];
}

export function createPermissions({ granted, refusals, refuses, asked }: PermissionState) {
  const read = (name: PermissionName) => {
    const isGranted = granted.has(name);
    const timesRefused = refusals[name] ?? 0;
    return {
      status: isGranted ? 'granted' : timesRefused > 0 ? 'denied' : 'undetermined',
      granted: isGranted,
      canAskAgain: isGranted || timesRefused < MOST_QUESTIONS,
      expires: 'never',
    };
  };
  return {
    read,
    ask(name: PermissionName) {
      if (!granted.has(name) && read(name).canAskAgain) {
        asked.push(name);
        if (refuses.has(name)) refusals[name] = (refusals[name] ?? 0) + 1;
        else granted.add(name);
      }
      return read(name);
    },
  };
}

export type Permissions = ReturnType<typeof createPermissions>;
