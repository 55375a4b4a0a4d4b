export type PermissionName = 'location' | 'background' | 'notifications' | 'photos';

/** After a first refusal, Android asks again. After the second one, it never does. */
const MAX_QUESTIONS = 2;

/** The user's answers to permission requests, as the phone remembers them. */
export interface PermissionState {
  granted: Set<PermissionName>;
  refusals: Partial<Record<PermissionName, number>>;
  /** The permissions that the user refuses from now on. All others are granted. */
  refuses: Set<PermissionName>;
  /** The permissions that the user was asked for, in order. */
  asked: PermissionName[];
}

export function createPermissions({ granted, refusals, refuses, asked }: PermissionState) {
  const read = (name: PermissionName) => {
    const isGranted = granted.has(name);
    const timesRefused = refusals[name] ?? 0;
    return {
      status: isGranted ? 'granted' : timesRefused > 0 ? 'denied' : 'undetermined',
      granted: isGranted,
      canAskAgain: isGranted || timesRefused < MAX_QUESTIONS,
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
