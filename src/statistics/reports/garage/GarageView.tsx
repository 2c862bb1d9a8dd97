/*
 * Shows the garage record of the chosen stage, with a button that opens the form for it.
 * StageReport supplies the stage's id, Loaded fetches the record, and renderGarage draws it or a
 * note that nothing is filled in yet. The loaded record travels on to GarageEditPage, where it is
 * the state the form starts from.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { getGarageInfo } from '@/api/plan';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { LabelValueRow } from '@/ui/rows/LabelValueRow';
import { Loaded, type PullControl } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { StageReport } from '../StageReport';
import { GarageDrawing } from './GarageDrawing';
import type { GarageRecord } from './GarageRecord';

/**
 * A missing record becomes an empty object, so the button can still open a form for a stage that
 * has none.
 */
const loadGarage = async (projectId: Id): Promise<GarageRecord> =>
  (await getGarageInfo({ projectId })).data || {};

/** The garage of a stage: its drawing, and how far its parts are. */
export class GarageView extends Component<{ navigation: Navigation }> {
  private toAdd = (projectId: Id, garageInfo: GarageRecord) =>
    storage.pushNext(this.props.navigation, 'GarageEditPage', { projectId, garageInfo });

  /**
   * Both lists may be null or absent. A part stays if either text is filled: of an empty row and
   * one with only a name, the second is listed.
   */
  private renderRecord = ({ files, constructionProcess }: GarageRecord) => {
    // A form begins with a row, which its user may leave empty.
    const parts = (constructionProcess ?? []).filter(({ name, description }) => name || description);
    return (
      <>
        <KLVListRow style={styles.drawing}>
          <GarageDrawing file={files?.[0]} />
        </KLVListRow>
        <KLVListRow>
          <Text style={styles.title}>施工进展</Text>
          {parts.length === 0 && <Text style={styles.none}>暂无进展</Text>}
          {parts.map(({ name, description }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two parts of a garage may have one name.
            <LabelValueRow key={index} title={name} detail={description} />
          ))}
        </KLVListRow>
      </>
    );
  };

  /**
   * The outer call binds the stage, and the inner function has the shape Loaded calls: the data
   * and, if given, the pull control.
   */
  private renderGarage = (projectId: Id) => (garage: GarageRecord, refreshControl?: PullControl) => {
    // An id alone is enough, even if both lists are empty. Empty lists count as nothing because
    // their length is 0. The button below is shown in either case.
    const isFilled = garage.id || garage.files?.length || garage.constructionProcess?.length;
    return (
      <ScrollView style={styles.page} contentContainerStyle={styles.content} refreshControl={refreshControl}>
        {isFilled ? this.renderRecord(garage) : <NoDataView text="还未填报" />}
        <ButtonView text="填报" style={styles.button} onClick={() => this.toAdd(projectId, garage)} />
      </ScrollView>
    );
  };

  /**
   * The key gives each stage its own Loaded, so choosing another stage does not leave the garage
   * of the last one on the screen.
   */
  render() {
    return (
      <StageReport
        render={projectId => (
          <Loaded
            key={projectId}
            fetchData={() => loadGarage(projectId)}
            render={this.renderGarage(projectId)}
          />
        )}
      />
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: 24 },
  button: { marginTop: 16, marginHorizontal: 60 },
  drawing: { padding: AppTheme.pageMargin },
  title: {
    paddingVertical: 12,
    paddingHorizontal: AppTheme.pageMargin,
    fontSize: 16,
    lineHeight: 23,
    fontWeight: 'bold',
    color: AppTheme.textColor,
  },
  none: { paddingBottom: 16, fontSize: 14, textAlign: 'center', color: AppTheme.thirdTextColor },
});
