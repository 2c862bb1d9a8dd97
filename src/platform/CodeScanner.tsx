import { Component, createElement, createRef } from 'react';

export interface CodeScannerProps {
  /** Called for every code that the camera sees, again and again while it sees it. */
  onRead(text: string): void;
  /** There is no camera that the app may use. */
  onFail(): void;
  /** Instead of that on Android, where its user has just kept the camera from the app. */
  onRefuse(): void;
}

interface Detector {
  detect(source: HTMLVideoElement): Promise<{ rawValue: string }[]>;
}

type DetectorWindow = { BarcodeDetector?: new (options: { formats: string[] }) => Detector };

const LOOK_MS = 250;

/** Reads QR codes with the camera, in browsers that can. */
export class CodeScanner extends Component<CodeScannerProps> {
  private video = createRef<HTMLVideoElement>();
  private stream: MediaStream | null = null;
  private timer: ReturnType<typeof setInterval> | undefined;
  private isClosed = false;

  async componentDidMount() {
    try {
      await this.start();
    } catch {
      if (!this.isClosed) this.props.onFail();
    }
  }

  componentWillUnmount() {
    this.isClosed = true;
    this.stop();
  }

  private async start() {
    const { BarcodeDetector } = globalThis as DetectorWindow;
    if (!BarcodeDetector) throw new Error('No detector');
    const detector = new BarcodeDetector({ formats: ['qr_code'] });
    this.stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } });
    const { current: video } = this.video;
    // The page may have gone while the user was asked.
    if (this.isClosed || !video) return this.stop();
    video.srcObject = this.stream;
    this.timer = setInterval(() => this.look(detector, video), LOOK_MS);
  }

  /** A picture that is not there yet can't be looked at; the next one comes soon. */
  private async look(detector: Detector, video: HTMLVideoElement) {
    const codes = await detector.detect(video).catch(() => []);
    if (codes[0] && !this.isClosed) this.props.onRead(codes[0].rawValue);
  }

  private stop() {
    clearInterval(this.timer);
    for (const track of this.stream?.getTracks() ?? []) track.stop();
  }

  render() {
    return createElement('video', {
      ref: this.video,
      autoPlay: true,
      muted: true,
      playsInline: true,
      style: { position: 'absolute', width: '100%', height: '100%', objectFit: 'cover' },
    });
  }
}
