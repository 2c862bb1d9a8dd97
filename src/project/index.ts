/*
 * Gathers the project's pages into one object whose `pages` map goes from a page name to a
 * function that returns the page's component. Two smaller maps are spread into the exported one,
 * which adds the pages that belong to neither. The keys are the strings that pages hand to
 * `storage.pushNext`, such as 'MemberAddPage', so a key and the calls that use it have to be
 * renamed together.
 */
import { BuildCreateFinishPage } from './buildings/BuildCreateFinishPage';
import { BuildCreatePage } from './buildings/BuildCreatePage';
import { BuildDetailPage } from './buildings/BuildDetailPage';
import { BuildListPage } from './buildings/BuildListPage';
import { FloorInfoPage } from './buildings/FloorInfoPage';
import { FloorListPage } from './buildings/FloorListPage';
import { FloorNumPage } from './buildings/FloorNumPage';
import { ClipImagePage } from './detail/ClipImagePage';
import { ProjectCenterPage } from './detail/ProjectCenterPage';
import { ProjectDetailPage } from './detail/ProjectDetailPage';
import { ProjectEditPage } from './detail/ProjectEditPage';
import { ProjectImagePage } from './detail/ProjectImagePage';
import { MemberAddPage } from './members/MemberAddPage';
import { MemberCorpListPage } from './members/MemberCorpListPage';
import { MemberDetailPage } from './members/MemberDetailPage';
import { MemberListPage } from './members/MemberListPage';
import { MemberRoleListPage } from './members/MemberRoleListPage';
import { MemberSearchPage } from './members/MemberSearchPage';
import { MemberUserAddPage } from './members/MemberUserAddPage';
import { ProjectsPage } from './ProjectsPage';
import { ChooseBuildPage } from './segments/ChooseBuildPage';
import { SegmentCreatePage } from './segments/SegmentCreatePage';
import { SegmentListPage } from './segments/SegmentListPage';
import { CoperationCorpListPage } from './units/CoperationCorpListPage';
import { CorpDetailPage } from './units/CorpDetailPage';
import { CorpTypeListPage } from './units/CorpTypeListPage';
import { PartnerCreatePage } from './units/PartnerCreatePage';
import { PartnerListPage } from './units/PartnerListPage';

/**
 * Each entry is a function, so a component is read from its import when the function is called and
 * not while this object is being built. That matters if a page module ever comes to import this
 * one in a circle.
 */
const buildingPages = {
  BuildCreateFinishPage: () => BuildCreateFinishPage,
  BuildCreatePage: () => BuildCreatePage,
  BuildDetailPage: () => BuildDetailPage,
  BuildListPage: () => BuildListPage,
  ChooseBuildPage: () => ChooseBuildPage,
  FloorInfoPage: () => FloorInfoPage,
  FloorListPage: () => FloorListPage,
  FloorNumPage: () => FloorNumPage,
  SegmentCreatePage: () => SegmentCreatePage,
  SegmentListPage: () => SegmentListPage,
};

/**
 * Everything about people and the units they belong to, from the `members` and `units` folders.
 */
const peoplePages = {
  CoperationCorpListPage: () => CoperationCorpListPage,
  CorpDetailPage: () => CorpDetailPage,
  CorpTypeListPage: () => CorpTypeListPage,
  MemberAddPage: () => MemberAddPage,
  MemberCorpListPage: () => MemberCorpListPage,
  MemberDetailPage: () => MemberDetailPage,
  MemberListPage: () => MemberListPage,
  MemberRoleListPage: () => MemberRoleListPage,
  MemberSearchPage: () => MemberSearchPage,
  MemberUserAddPage: () => MemberUserAddPage,
  PartnerCreatePage: () => PartnerCreatePage,
  PartnerListPage: () => PartnerListPage,
};

/**
 * With spreads the later key wins silently. The three groups share no key now, and a new page
 * should be entered in just one of them.
 */
export const projectPackage = {
  pages: {
    ...buildingPages,
    ...peoplePages,
    ClipImagePage: () => ClipImagePage,
    ProjectCenterPage: () => ProjectCenterPage,
    ProjectDetailPage: () => ProjectDetailPage,
    ProjectEditPage: () => ProjectEditPage,
    ProjectImagePage: () => ProjectImagePage,
    ProjectsPage: () => ProjectsPage,
  },
};
