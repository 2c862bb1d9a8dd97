import { BuildCreateFinishPage } from './buildings/BuildCreateFinishPage';
import { BuildCreatePage } from './buildings/BuildCreatePage';
import { BuildDetailPage } from './buildings/BuildDetailPage';
import { BuildListPage } from './buildings/BuildListPage';
import { FloorInfoPage } from './buildings/FloorInfoPage';
import { FloorListPage } from './buildings/FloorListPage';
import { FloorNumPage } from './buildings/FloorNumPage';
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

const buildingPages = {
  BuildCreateFinishPage,
  BuildCreatePage,
  BuildDetailPage,
  BuildListPage,
  ChooseBuildPage,
  FloorInfoPage,
  FloorListPage,
  FloorNumPage,
  SegmentCreatePage,
  SegmentListPage,
};

const peoplePages = {
  CoperationCorpListPage,
  CorpDetailPage,
  CorpTypeListPage,
  MemberAddPage,
  MemberCorpListPage,
  MemberDetailPage,
  MemberListPage,
  MemberRoleListPage,
  MemberSearchPage,
  MemberUserAddPage,
  PartnerCreatePage,
  PartnerListPage,
};

export const projectPackage = {
  pages: {
    ...buildingPages,
    ...peoplePages,
    ProjectCenterPage,
    ProjectDetailPage,
    ProjectEditPage,
    ProjectImagePage,
    ProjectsPage,
  },
};
