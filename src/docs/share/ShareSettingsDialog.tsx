/*
 * Lets the user choose how long a shared link lasts and what it permits, then sends it by the
 * channel he taps. The state is the choice itself; Group draws its two parts, and the tap on a
 * channel turns it into a token and then into texts. The channel receives a promise of those
 * texts, not the texts, and the dialog closes as soon as the token has arrived.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { Id } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { generateShareToken } from '@/services/documents/docShare';
import { Icon } from '@/ui/icons/icons';
import { KLVGrid } from '@/ui/lists/KLVGrid';
import { SheetCloseBar } from '@/ui/overlays/SheetCloseBar';
import type { ShareChannel } from './channels';
import {
  canBeLookedAt,
  EXPIRIES,
  PERMISSIONS,
  type ShareChoice,
  toShareOptions,
  usualChoice,
} from './shareOptions';
import { makeShareTexts } from './shareTexts';

interface Props {
  containerId: Id;
  fileId: Id;
  name: string;
  data: ShareChannel[];
  close(): void;
}

interface GroupProps<Option> {
  title: string;
  role: 'radio' | 'checkbox';
  options: readonly Option[];
  /**
   * A fixed option can't be tapped and looks faded, but still shows whether it is chosen.
   */
  isFixed?(option: Option): boolean;
  isChosen(option: Option): boolean;
  onChoose(option: Option): void;
}

const Group = <Option extends string>({
  title,
  role,
  options,
  isFixed = () => false,
  isChosen,
  onChoose,
}: GroupProps<Option>) => (
  <View style={styles.group}>
    <Text style={styles.title}>{title}</Text>
    <View style={styles.options}>
      {options.map(option => (
        <Pressable
          key={option}
          role={role}
          aria-checked={isChosen(option)}
          disabled={isFixed(option)}
          style={[styles.option, isFixed(option) && styles.fixed]}
          onPress={() => onChoose(option)}
        >
          <Icon
            name={isChosen(option) ? 'icon_tenant_selected' : 'icon_downloading_unselected_gray'}
            size={20}
          />
          <Text style={styles.text}>{option}</Text>
        </Pressable>
      ))}
    </View>
  </View>
);

/** How long a link to a file shall last, what it allows, and by which way it goes out. */
export class ShareSettingsDialog extends Component<Props, ShareChoice> {
  /**
   * This object is shared between dialogs, so changes must build new values, as togglePermission
   * does with filter and spread.
   */
  state = usualChoice;
  /**
   * A field and not state: it has to hold at once, before any render, to stop a quick second tap.
   */
  private isBusy = false;

  /**
   * Works from the previous state, so two taps in quick succession both count. An option that is
   * present is removed, and one that is absent goes to the end.
   */
  private togglePermission = (option: ShareChoice['permissions'][number]) =>
    this.setState(({ permissions }) => ({
      permissions: permissions.includes(option)
        ? permissions.filter(other => other !== option)
        : [...permissions, option],
    }));

  private makeTexts = async () => {
    const { containerId, fileId, close } = this.props;
    // The options are read before the first wait, so a choice changed while the token is on its
    // way does not affect it. If the request fails, the lines below are skipped and the dialog
    // stays open for another try.
    const info = await generateShareToken(containerId, fileId, toShareOptions(this.state));
    Toast.hide();
    close();
    return makeShareTexts(info);
  };

  /**
   * Runs one send at a time; the promise from makeTexts is handed over without waiting, and its
   * failure arrives here through the channel.
   */
  private generateShareToken = async (channel: ShareChannel) => {
    if (this.isBusy) return;
    this.isBusy = true;
    Toast.loading();
    try {
      // Within the tap: Safari lets a page copy at no other time.
      await channel.send(this.makeTexts());
    } catch {
      // Covers a failed request for the token as well as a channel that fails to send.
      Toast.fail('分享链接生成失败');
    } finally {
      // Released after success and failure alike; otherwise the channels would stay dead after the
      // first send.
      this.isBusy = false;
    }
  };

  render() {
    // The name matters for the permissions: a file that can't be looked at in place keeps its
    // download option fixed.
    const { name, data, close } = this.props;
    const { expiry, permissions } = this.state;
    return (
      <View>
        <Group
          title="文件分享有效期"
          role="radio"
          options={EXPIRIES}
          isChosen={option => option === expiry}
          onChoose={option => this.setState({ expiry: option })}
        />
        <Group
          title="文件分享权限"
          role="checkbox"
          options={PERMISSIONS}
          // Without it the receiver of such a file could do nothing with it.
          isFixed={option => option === '允许下载' && !canBeLookedAt(name)}
          isChosen={option => permissions.includes(option)}
          onChoose={this.togglePermission}
        />
        <KLVGrid data={data} horizontal itemStyle={styles.channel} onPress={this.generateShareToken} />
        <SheetCloseBar onPress={close} />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  group: {
    paddingTop: 14,
    paddingHorizontal: 16,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: AppTheme.lineColor,
  },
  title: { fontSize: 14, lineHeight: 20, color: AppTheme.thirdTextColor },
  options: { flexDirection: 'row' },
  option: {
    width: '33.3%',
    minHeight: AppTheme.touchSize,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
  },
  fixed: { opacity: 0.5 },
  text: { fontSize: 15, color: AppTheme.textColor },
  channel: { width: 75 },
});
