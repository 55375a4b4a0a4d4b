import { createContext } from 'react';

/** Whether the form around a control is being sent. A change made now would be lost without notice. */
export const FormLock = createContext(false);
