import { Component } from 'react';
import { holdsInput } from '@/core/openInput';
import { NetWorkUtil } from '@/offline/NetWorkUtil';

/** Stands beside whatever could not be loaded: it may be on the phone, and a form may need it. */
export class ModeSuggester extends Component {
  componentDidMount() {
    if (holdsInput()) NetWorkUtil.suggestAgain();
    else NetWorkUtil.showOverlay(false);
  }

  render() {
    return null;
  }
}
