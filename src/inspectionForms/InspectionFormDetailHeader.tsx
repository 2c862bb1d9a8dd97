/*
 * Draws the top of a form's page: a coloured band with the state in words and, below it, a card
 * with the basic facts. The band's colour comes from toFormColor, which is exported so that the
 * page can give its navigation bar the same one.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { InspectionForm } from '@/core/inspectionFormTypes';
import { AppTheme, wordsOn } from '@/framework/AppTheme';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { REFUSED, UNSENT } from '@/framework/states';
import { FormFieldKit } from '@/ui/rows/FormFieldKit';
import { FORM_NAME } from './formName';
import { describeState } from './formStates';

/** The colour of a form's page: grey once nothing is left to do. */
export const toFormColor = ({ state }: Pick<InspectionForm, 'state'>): string =>
  state === 'done' ? '#999999' : AppTheme.primaryColor;

/**
 * The refused text wins when a form is both refused and unsent. The completion date is filled in
 * for 'done' alone; in another state its row stays empty.
 */
export const InspectionFormDetailHeader = ({ data }: { data: InspectionForm }) => (
  <View>
    <View style={[styles.band, { backgroundColor: toFormColor(data) }]}>
      <Text style={[styles.state, { color: wordsOn(toFormColor(data)) }]}>
        {describeState(data.state).text}
      </Text>
    </View>
    <View style={styles.info}>
      <FormFieldKit showType="headerInfo" leftTitle="基本信息" />
      {(data.isUnsent || data.isRefused) && (
        <FormFieldKit leftTitle="同步状态" content={data.isRefused ? REFUSED.text : UNSENT.text} />
      )}
      <FormFieldKit leftTitle="单据名称" content={FORM_NAME} />
      <FormFieldKit leftTitle="检查部位" content={`${data.building}_${data.position}`} />
      <FormFieldKit
        leftTitle="完成日期"
        content={data.state === 'done' ? formatUnixtimestampSimple(data.completionDate) : ''}
      />
    </View>
  </View>
);

/**
 * The card is pulled 28 up over the band, whose bottom padding of 40 leaves 12 between the state's
 * text and the card.
 */
const styles = StyleSheet.create({
  band: { paddingTop: 8, paddingBottom: 40, paddingHorizontal: AppTheme.pageMargin + 4 },
  state: { fontSize: 22, lineHeight: 30, fontWeight: 'bold' },
  info: {
    marginTop: -28,
    marginHorizontal: AppTheme.pageMargin,
    paddingVertical: 4,
    borderRadius: AppTheme.cardRadius,
    overflow: 'hidden',
    backgroundColor: AppTheme.cardColor,
  },
});
