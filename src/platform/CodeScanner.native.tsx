/*
 * Asks for the camera once after mounting and shows nothing until it is granted. A refusal goes to
 * onRefuse on Android and to onFail elsewhere; a camera that can't start also ends in onFail.
 */
import { Camera, CameraView } from 'expo-camera';
import { Component } from 'react';
import { StyleSheet } from 'react-native';
import type { CodeScannerProps } from './CodeScanner';
import { platform } from './platform';

/** Reads QR codes with the camera at the back. */
export class CodeScanner extends Component<CodeScannerProps, { isAllowed: boolean }> {
  state = { isAllowed: false };

  async componentDidMount() {
    // A request that throws becomes null and so reaches onFail on Android too, since nobody
    // refused.
    const answer = await Camera.requestCameraPermissionsAsync().catch(() => null);
    if (answer?.granted) this.setState({ isAllowed: true });
    else if (answer && platform.os === 'android') this.props.onRefuse();
    else this.props.onFail();
  }

  render() {
    if (!this.state.isAllowed) return null;
    return (
      <CameraView
        style={StyleSheet.absoluteFill}
        facing="back"
        barcodeScannerSettings={{ barcodeTypes: ['qr'] }}
        onBarcodeScanned={({ data }) => this.props.onRead(data)}
        onMountError={this.props.onFail}
      />
    );
  }
}
