import type { Errors } from './errors.types';

export const errors = {
  watch(listener) {
    const uncaught = ({ error }: ErrorEvent) => listener(error, 'uncaught');
    const rejected = ({ reason }: PromiseRejectionEvent) => listener(reason, 'rejected');
    addEventListener('error', uncaught);
    addEventListener('unhandledrejection', rejected);
    return () => {
      removeEventListener('error', uncaught);
      removeEventListener('unhandledrejection', rejected);
    };
  },
} satisfies Errors;
