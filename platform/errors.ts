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
      // A handler that was set later stays. It still calls this one, which then has no listener.
      if (ErrorUtils.getGlobalHandler() === handle) ErrorUtils.setGlobalHandler(before);
      listener = () => {};
    };
  },
} satisfies Errors;
