import { createContext } from 'react';

/** Whether the form around a control is being sent: what is changed meanwhile would be lost without a word. */
export const FormLock = createContext(false);
