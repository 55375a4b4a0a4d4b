import type { Errors } from './errors.types';

export const errors = {
  watch(listener) {
    const before = ErrorUtils.getGlobalHandler();
    const handle = (error: unknown, isFatal?: boolean) => {
      listener(error, isFatal ? 'fatal' : 'uncaught');
      before(error, isFatal);
    };
    ErrorUtils.setGlobalHandler(handle);
    return () => {
      // Whoever came later passes on to this one, and stays.
      if (ErrorUtils.getGlobalHandler() === handle) ErrorUtils.setGlobalHandler(before);
      listener = () => {};
    };
  },
} satisfies Errors;
