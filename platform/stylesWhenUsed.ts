// The phone has no page whose rules could wait.
export {};
