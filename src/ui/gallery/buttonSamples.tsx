/*
 * Sets out text fields, buttons, a badge and progress views in several looks, to compare them on
 * one screen. The values are fixed and the buttons share one empty handler.
 */
import { View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { ActionButton } from '../buttons/ActionButton';
import { ButtonView } from '../buttons/ButtonView';
import { StatusActionButton } from '../buttons/StatusActionButton';
import { TextInputImage } from '../inputs/TextInputImage';
import { TextInputNormal } from '../inputs/TextInputNormal';
import { TextInputPassword } from '../inputs/TextInputPassword';
import { UploadingView } from '../pictures/UploadingView';
import { CircleProgressBar } from '../states/CircleProgressBar';

/**
 * The buttons need a handler even if it does nothing: without one `StatusActionButton` turns into
 * a badge that cannot be pressed.
 */
const nothing = () => undefined;
const { primaryColor, thirdTextColor } = AppTheme;
/**
 * `StatusActionButton` adds a hairline border because a border colour is given, and makes of the
 * height 30 a radius of 15 and a least height of 30.
 */
const outlined = (color: string) => ({ borderColor: color, height: 30 });

/**
 * The submit button passes '#FFFFFF', for which `StatusActionButton` chooses the text colour by
 * the background; other colours go through `readable`. The last one in that row has no `onClick`
 * and so shows the badge.
 */
export const buttonSamples = () => (
  <View style={{ padding: 16, gap: 14 }}>
    <TextInputNormal icon="icon_user" defaultValue="supervisor" />
    <TextInputPassword icon="icon_password" placeholder="请输入用户密码" />
    <TextInputImage placeholder="图片验证码" />
    <ActionButton text="登 录" onPress={nothing} />
    <ActionButton text="登 录" onPress={nothing} isDisabled={() => true} />
    <ButtonView text="离线模式" onClick={nothing} />
    <ButtonView text="清空" type="gray" onClick={nothing} />
    <ButtonView text="取消" type="white" onClick={nothing} />
    <ButtonView text="删除" type="quiet" onClick={nothing} />
    <View style={{ flexDirection: 'row', gap: 10, alignItems: 'center', flexWrap: 'wrap' }}>
      <StatusActionButton
        text="整改"
        color={primaryColor}
        noShadow
        style={outlined(primaryColor)}
        onClick={nothing}
      />
      <StatusActionButton
        text="删除"
        color={thirdTextColor}
        noShadow
        style={outlined(thirdTextColor)}
        onClick={nothing}
      />
      <StatusActionButton
        text="提交"
        color="#FFFFFF"
        style={{ backgroundColor: primaryColor, height: 40 }}
        onClick={nothing}
      />
      <StatusActionButton text="徽标" color={primaryColor} />
    </View>
    <View style={{ flexDirection: 'row', gap: 10, alignItems: 'center' }}>
      <CircleProgressBar />
      <CircleProgressBar progress={4} totalNum={10} />
      <CircleProgressBar progress={10} totalNum={10} finishText="12 MB" />
    </View>
    <UploadingView.UploadingProcessView progress={40} />
  </View>
);
