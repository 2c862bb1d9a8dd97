/*
 * Draws the placeholder for empty or failed content: a picture in a disc, a text and, where a
 * reload is possible, a button. The kind in `type` decides the text and limits which picture can
 * be used. The same reload function goes to the button and to ModeSuggester, so both start the
 * same load. The kinds are also attached to the component, which lets callers write
 * `NoDataView.TYPE_NO_DATA_DOC`.
 */
import { type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { ButtonView } from '../buttons/ButtonView';
import { Icon, type IconName } from '../icons/icons';
import { ModeSuggester } from './ModeSuggester';

/**
 * A kind with null has no wording of its own and falls back to the caller's `text`. The keys also
 * form the `NoDataType` union, so a new kind needs no more than an entry here.
 */
const TEXTS = {
  TYPE_NO_DATA: null,
  TYPE_REQUEST_ERROR: null,
  TYPE_NO_DATA_ASYNC_ALL: null,
  TYPE_NETWORK_ERROR: '网络不畅，请稍后重试',
  TYPE_NO_MESSAGE_CENTER: '暂无消息',
  TYPE_NO_DATA_MESSAGE: '暂无消息',
  TYPE_NO_DATA_TASK: '暂无待处理任务',
  TYPE_NO_DATA_SUBSCRIBE: '暂无订阅',
  TYPE_NO_DATA_BLUEPRINT: '暂无图纸',
  TYPE_NO_DATA_BLUEPRINT_DELETE: '图纸已删除',
  TYPE_NO_DATA_MODEL: '暂无模型',
  TYPE_NO_DATA_MODEL_DELETE: '模型已删除',
  TYPE_NO_DATA_MODEL_UN_DOWNLOADED: '离线模型未下载',
  TYPE_NO_DATA_BLUEPRINT_UN_DOWNLOADED: '离线图纸未下载',
  TYPE_NO_DATA_MAINPAGE_AUTHORITY_ERROR: '权限获取失败，请稍后重试！',
  TYPE_NO_DATA_TRAN: '暂无数据传输',
  TYPE_NO_DATA_DOC: '暂无项目文档',
  TYPE_NO_DATA_FAV: '暂无收藏',
  TYPE_NO_DATA_TRASH: '暂无删除信息',
  TYPE_NO_DATA_CACHE: '暂无缓存',
  TYPE_NO_HISTORY_CHECKLIST: '单据未缓存',
} as const;

export type NoDataType = keyof typeof TEXTS;

interface Props {
  /** Most kinds have a text of their own, which wins. */
  type?: NoDataType;
  text?: string;
  image?: IconName;
  textStyle?: StyleProp<TextStyle>;
  /** Loads again, for the network kind, which always has the button. */
  onPress?(): void;
  /** Loads again, for all others. */
  onRefresh?(): void;
}

const NoDataImage: IconName = 'icon_no_data';
/**
 * Maps each name to itself, so the constant and its string are the same value. The cast is needed
 * because `Object.fromEntries` loses the exact keys.
 */
const kinds = Object.fromEntries(Object.keys(TEXTS).map(name => [name, name])) as {
  [Name in NoDataType]: Name;
};

const chooseImage = ({ type, image }: Props): IconName => {
  if (type === 'TYPE_NETWORK_ERROR') return 'icon_network_error';
  // The caller's image counts only where the kind has no text: with TYPE_NO_DATA_TASK it is
  // ignored, with TYPE_NO_DATA or no type it is used.
  return (!(type && TEXTS[type]) && image) || NoDataImage;
};

/** Stands in for a list or a page that is empty or could not be loaded. */
const NoData = (props: Props) => {
  const { type, text, textStyle, onPress, onRefresh } = props;
  // The network kind gets a function even when `onPress` is missing. Without `onRefresh` the other
  // kinds leave this undefined, which drops both the button and the ModeSuggester.
  const refresh = type === 'TYPE_NETWORK_ERROR' ? () => onPress?.() : onRefresh;
  return (
    <View style={styles.page}>
      {refresh && <ModeSuggester onRetry={refresh} />}
      <View style={styles.disc}>
        <Icon name={chooseImage(props)} size={64} />
      </View>
      <Text style={[styles.text, textStyle]}>{(type && TEXTS[type]) ?? text}</Text>
      {refresh && <ButtonView text="刷新" onClick={refresh} style={styles.button} />}
    </View>
  );
};

export const NoDataView = Object.assign(NoData, kinds, { NoDataImage });

const styles = StyleSheet.create({
  page: {
    flexGrow: 1,
    minHeight: 280,
    paddingTop: '24%',
    paddingBottom: 24,
    paddingHorizontal: 32,
    alignItems: 'center',
    backgroundColor: AppTheme.pageColor,
  },
  disc: {
    width: 112,
    height: 112,
    borderRadius: 56,
    backgroundColor: AppTheme.lineColor,
    justifyContent: 'center',
    alignItems: 'center',
  },
  text: { marginTop: 16, fontSize: 15, lineHeight: 22, color: AppTheme.thirdTextColor, textAlign: 'center' },
  button: { marginTop: 20, minWidth: 132, minHeight: 44 },
});
