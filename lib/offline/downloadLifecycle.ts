/** Which areas the store is just creating, and which the user wants gone: an area can be both. */
export class OfflineMapDownloadLifecycle {
  private readonly creatingNames = new Set<string>();
  private readonly cancellationNames = new Set<string>();

  beginCreation(name: string) {
    this.creatingNames.add(name);
  }
  finishCreation(name: string) {
    this.creatingNames.delete(name);
  }
  isCreating(name: string) {
    return this.creatingNames.has(name);
  }
  requestCancellation(name: string) {
    this.cancellationNames.add(name);
  }
  isCancellationRequested(name: string) {
    return this.cancellationNames.has(name);
  }
  clearCancellation(name: string) {
    this.cancellationNames.delete(name);
  }
}
