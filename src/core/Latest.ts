/**
 * For answers that can come too late: when a newer load has begun, or when the page that asked has gone.
 *
 *     const isWanted = this.latest.begin();
 *     const data = await load();
 *     if (isWanted()) this.setState({ data });
 */
export class Latest {
  private newest = 0;
  private isOver = false;

  begin(): () => boolean {
    this.newest += 1;
    const load = this.newest;
    return () => !this.isOver && load === this.newest;
  }

  /** Told when the page goes. */
  end(): void {
    this.isOver = true;
  }
}
