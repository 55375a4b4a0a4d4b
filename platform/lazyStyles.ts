// Not needed on a phone, which has no CSS.
export {};
