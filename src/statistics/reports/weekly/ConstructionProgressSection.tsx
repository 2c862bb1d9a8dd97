/*
 * Lists building segments with the plan steps that changed and the first photo of each, and lets
 * the user add or replace that photo. `getDeptSegmentsList` brings steps and photos together, so
 * the rows need no requests of their own. A tap on the photo or on the empty tile picks a new one
 * and hands the upload to `write`, with the segment just as it was drawn. The service needs that
 * segment to compare the photo the user saw with the one now stored.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { connect } from 'react-redux';
import { type Write, write } from '@/forms/write';
import { AppTheme } from '@/framework/AppTheme';
import { AddPhotoTile, TILE_SIZE } from '@/ui/pictures/PhotoTile';
import { PictureView } from '@/ui/pictures/PictureView';
import { thumbnailSources } from '@/ui/pictures/pictureSources';
import { pickPhoto } from '../pickPhoto';
import { nameSegment, ReportFillSection } from './ReportFillSection';
import { WeeklySectionFrame } from './WeeklySectionFrame';
import {
  type BuildingSegment,
  getDeptSegmentsList,
  type ReportQuery,
  updateDeptSegmentPicture,
} from './weeklyReportService';

interface Props {
  query: ReportQuery;
  days?: string;
  write: Write;
}

/** The steps of the buildings that changed in the week, and a photo of each segment. */
const ConstructionProgress = ({ query, days, write: send }: Props) => {
  // Serves both cases, a first photo and a replacement: the service tells them apart by whether
  // `segment.files` has a first entry.
  const replacePhoto = async (segment: BuildingSegment) => {
    const photo = await pickPhoto();
    // Without a picked photo nothing is sent and the stored one stays.
    if (!photo) return;
    send({
      send: () => updateDeptSegmentPicture(query, segment, photo),
      failure: '保存照片失败',
      // The section stays where it is after saving, so there is no form to leave here.
      onDone: () => undefined,
    });
  };

  const renderPhoto = (segment: BuildingSegment) => {
    // Further files of the segment are not drawn, and the update keeps them behind the new first
    // one. The key below is the photo's id, so another photo mounts a fresh picture view.
    const [photo] = segment.files;
    if (!photo) return <AddPhotoTile onPress={() => replacePhoto(segment)} />;
    return (
      <Pressable role="button" accessibilityLabel="更换现场照片" onPress={() => replacePhoto(segment)}>
        <PictureView key={photo.objectId} sources={thumbnailSources(photo)} style={styles.photo} />
      </Pressable>
    );
  };

  return (
    <WeeklySectionFrame
      icon="icon_project_under_construction"
      title="工程施工进展情况"
      days={days}
      fetchData={() => getDeptSegmentsList(query)}
      renderItem={segment => (
        <ReportFillSection key={segment.id} title={nameSegment(segment)}>
          <Text style={styles.label}>施工进展</Text>
          {segment.children.map(({ id, buildingName, name }) => (
            <View key={id} style={styles.node}>
              <Text style={[styles.text, styles.building]}>{buildingName}</Text>
              <Text style={[styles.text, styles.name]}>{name}</Text>
            </View>
          ))}
          <Text style={styles.label}>现场照片</Text>
          {renderPhoto(segment)}
        </ReportFillSection>
      )}
    />
  );
};

/**
 * With null as its first argument `connect` doesn't subscribe to the store; it is here to bind
 * `write` to dispatch.
 */
export const ConstructionProgressSection = connect(null, { write })(ConstructionProgress);

const styles = StyleSheet.create({
  label: { fontSize: 14, lineHeight: 21, color: AppTheme.thirdTextColor },
  node: { flexDirection: 'row', gap: 12 },
  text: { fontSize: 15, lineHeight: 22, color: AppTheme.textColor },
  building: { maxWidth: '50%' },
  name: { flex: 1 },
  photo: { width: TILE_SIZE, height: TILE_SIZE, borderRadius: 8 },
});
