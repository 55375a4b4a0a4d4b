/** Pictures that ship with the app, as image views take them. */
declare module '*.png' {
  const source: number;
  export default source;
}
