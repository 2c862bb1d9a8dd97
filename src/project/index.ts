import { ProjectsPage } from './ProjectsPage';

export const projectPackage = {
  pages: { ProjectsPage },
};
