export interface Digests {
  randomBytes(count: number): Promise<Uint8Array>;
  sha256Base64(text: string): Promise<string>;
  sha256Hex(text: string): Promise<string>;
}
