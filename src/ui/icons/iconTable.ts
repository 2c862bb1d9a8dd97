/*
 * Maps the app's icon names to Phosphor pictures, each with a colour and a weight, so that screens
 * ask for a name and don't depend on the icon library. Each entry is built by look when the module
 * loads, but its picture is fetched later through getIcon. Several names may share one picture and
 * differ in colour or weight, or not differ at all. Icons are imported from their own paths and
 * not from the package root, which keeps the rest of the icon set out of the import. The order of
 * entries matters too: the gallery treats icon_main_bottom_quality and what follows it as possible
 * module icons.
 */
import type { Icon, IconWeight } from 'phosphor-react-native';
import { AppWindowIcon } from 'phosphor-react-native/src/icons/AppWindow';
import { ArrowBendUpRightIcon } from 'phosphor-react-native/src/icons/ArrowBendUpRight';
import { ArrowCounterClockwiseIcon } from 'phosphor-react-native/src/icons/ArrowCounterClockwise';
import { ArrowDownIcon } from 'phosphor-react-native/src/icons/ArrowDown';
import { ArrowLineUpIcon } from 'phosphor-react-native/src/icons/ArrowLineUp';
import { ArrowsDownUpIcon } from 'phosphor-react-native/src/icons/ArrowsDownUp';
import { ArrowsOutSimpleIcon } from 'phosphor-react-native/src/icons/ArrowsOutSimple';
import { ArrowUpIcon } from 'phosphor-react-native/src/icons/ArrowUp';
import { AsteriskIcon } from 'phosphor-react-native/src/icons/Asterisk';
import { BellIcon } from 'phosphor-react-native/src/icons/Bell';
import { BinocularsIcon } from 'phosphor-react-native/src/icons/Binoculars';
import { BlueprintIcon } from 'phosphor-react-native/src/icons/Blueprint';
import { BookOpenTextIcon } from 'phosphor-react-native/src/icons/BookOpenText';
import { BuildingOfficeIcon } from 'phosphor-react-native/src/icons/BuildingOffice';
import { BuildingsIcon } from 'phosphor-react-native/src/icons/Buildings';
import { CalculatorIcon } from 'phosphor-react-native/src/icons/Calculator';
import { CalendarCheckIcon } from 'phosphor-react-native/src/icons/CalendarCheck';
import { CalendarDotsIcon } from 'phosphor-react-native/src/icons/CalendarDots';
import { CameraIcon } from 'phosphor-react-native/src/icons/Camera';
import { CaretDownIcon } from 'phosphor-react-native/src/icons/CaretDown';
import { CaretLeftIcon } from 'phosphor-react-native/src/icons/CaretLeft';
import { CaretRightIcon } from 'phosphor-react-native/src/icons/CaretRight';
import { CaretUpIcon } from 'phosphor-react-native/src/icons/CaretUp';
import { ChartBarIcon } from 'phosphor-react-native/src/icons/ChartBar';
import { ChartLineUpIcon } from 'phosphor-react-native/src/icons/ChartLineUp';
import { ChartPieSliceIcon } from 'phosphor-react-native/src/icons/ChartPieSlice';
import { ChatCircleDotsIcon } from 'phosphor-react-native/src/icons/ChatCircleDots';
import { ChatCircleTextIcon } from 'phosphor-react-native/src/icons/ChatCircleText';
import { ChatTeardropTextIcon } from 'phosphor-react-native/src/icons/ChatTeardropText';
import { CheckIcon } from 'phosphor-react-native/src/icons/Check';
import { CheckCircleIcon } from 'phosphor-react-native/src/icons/CheckCircle';
import { CircleIcon } from 'phosphor-react-native/src/icons/Circle';
import { ClipboardTextIcon } from 'phosphor-react-native/src/icons/ClipboardText';
import { ClockIcon } from 'phosphor-react-native/src/icons/Clock';
import { ClockCounterClockwiseIcon } from 'phosphor-react-native/src/icons/ClockCounterClockwise';
import { CloudArrowDownIcon } from 'phosphor-react-native/src/icons/CloudArrowDown';
import { CloudCheckIcon } from 'phosphor-react-native/src/icons/CloudCheck';
import { CloudSlashIcon } from 'phosphor-react-native/src/icons/CloudSlash';
import { CompassToolIcon } from 'phosphor-react-native/src/icons/CompassTool';
import { CopyIcon } from 'phosphor-react-native/src/icons/Copy';
import { CraneTowerIcon } from 'phosphor-react-native/src/icons/CraneTower';
import { CubeIcon } from 'phosphor-react-native/src/icons/Cube';
import { CubeFocusIcon } from 'phosphor-react-native/src/icons/CubeFocus';
import { CubeTransparentIcon } from 'phosphor-react-native/src/icons/CubeTransparent';
import { DotsThreeIcon } from 'phosphor-react-native/src/icons/DotsThree';
import { DotsThreeVerticalIcon } from 'phosphor-react-native/src/icons/DotsThreeVertical';
import { DownloadSimpleIcon } from 'phosphor-react-native/src/icons/DownloadSimple';
import { DropIcon } from 'phosphor-react-native/src/icons/Drop';
import { EnvelopeIcon } from 'phosphor-react-native/src/icons/Envelope';
import { EyeIcon } from 'phosphor-react-native/src/icons/Eye';
import { EyeSlashIcon } from 'phosphor-react-native/src/icons/EyeSlash';
import { FileIcon } from 'phosphor-react-native/src/icons/File';
import { FileDocIcon } from 'phosphor-react-native/src/icons/FileDoc';
import { FilePdfIcon } from 'phosphor-react-native/src/icons/FilePdf';
import { FilePptIcon } from 'phosphor-react-native/src/icons/FilePpt';
import { FilesIcon } from 'phosphor-react-native/src/icons/Files';
import { FileTextIcon } from 'phosphor-react-native/src/icons/FileText';
import { FileVideoIcon } from 'phosphor-react-native/src/icons/FileVideo';
import { FileXlsIcon } from 'phosphor-react-native/src/icons/FileXls';
import { FilmStripIcon } from 'phosphor-react-native/src/icons/FilmStrip';
import { FirstAidKitIcon } from 'phosphor-react-native/src/icons/FirstAidKit';
import { FlagCheckeredIcon } from 'phosphor-react-native/src/icons/FlagCheckered';
import { FolderIcon } from 'phosphor-react-native/src/icons/Folder';
import { FolderOpenIcon } from 'phosphor-react-native/src/icons/FolderOpen';
import { FolderPlusIcon } from 'phosphor-react-native/src/icons/FolderPlus';
import { FunnelIcon } from 'phosphor-react-native/src/icons/Funnel';
import { GarageIcon } from 'phosphor-react-native/src/icons/Garage';
import { GearSixIcon } from 'phosphor-react-native/src/icons/GearSix';
import { GlobeIcon } from 'phosphor-react-native/src/icons/Globe';
import { HandshakeIcon } from 'phosphor-react-native/src/icons/Handshake';
import { HardHatIcon } from 'phosphor-react-native/src/icons/HardHat';
import { HourglassIcon } from 'phosphor-react-native/src/icons/Hourglass';
import { HouseIcon } from 'phosphor-react-native/src/icons/House';
import { IdentificationBadgeIcon } from 'phosphor-react-native/src/icons/IdentificationBadge';
import { IdentificationCardIcon } from 'phosphor-react-native/src/icons/IdentificationCard';
import { ImageIcon } from 'phosphor-react-native/src/icons/Image';
import { ImagesIcon } from 'phosphor-react-native/src/icons/Images';
import { LightbulbIcon } from 'phosphor-react-native/src/icons/Lightbulb';
import { LinkSimpleIcon } from 'phosphor-react-native/src/icons/LinkSimple';
import { ListIcon } from 'phosphor-react-native/src/icons/List';
import { ListChecksIcon } from 'phosphor-react-native/src/icons/ListChecks';
import { LockSimpleIcon } from 'phosphor-react-native/src/icons/LockSimple';
import { MagnifyingGlassIcon } from 'phosphor-react-native/src/icons/MagnifyingGlass';
import { MapPinIcon } from 'phosphor-react-native/src/icons/MapPin';
import { MegaphoneIcon } from 'phosphor-react-native/src/icons/Megaphone';
import { MinusCircleIcon } from 'phosphor-react-native/src/icons/MinusCircle';
import { NotebookIcon } from 'phosphor-react-native/src/icons/Notebook';
import { PackageIcon } from 'phosphor-react-native/src/icons/Package';
import { PauseIcon } from 'phosphor-react-native/src/icons/Pause';
import { PencilSimpleIcon } from 'phosphor-react-native/src/icons/PencilSimple';
import { PlayIcon } from 'phosphor-react-native/src/icons/Play';
import { PlusIcon } from 'phosphor-react-native/src/icons/Plus';
import { PlusCircleIcon } from 'phosphor-react-native/src/icons/PlusCircle';
import { RulerIcon } from 'phosphor-react-native/src/icons/Ruler';
import { ScanIcon } from 'phosphor-react-native/src/icons/Scan';
import { SealCheckIcon } from 'phosphor-react-native/src/icons/SealCheck';
import { ShareNetworkIcon } from 'phosphor-react-native/src/icons/ShareNetwork';
import { SprayBottleIcon } from 'phosphor-react-native/src/icons/SprayBottle';
import { SquaresFourIcon } from 'phosphor-react-native/src/icons/SquaresFour';
import { StackIcon } from 'phosphor-react-native/src/icons/Stack';
import { StarIcon } from 'phosphor-react-native/src/icons/Star';
import { SwapIcon } from 'phosphor-react-native/src/icons/Swap';
import { SwatchesIcon } from 'phosphor-react-native/src/icons/Swatches';
import { TextboxIcon } from 'phosphor-react-native/src/icons/Textbox';
import { ThermometerIcon } from 'phosphor-react-native/src/icons/Thermometer';
import { TrashIcon } from 'phosphor-react-native/src/icons/Trash';
import { TrayIcon } from 'phosphor-react-native/src/icons/Tray';
import { TruckIcon } from 'phosphor-react-native/src/icons/Truck';
import { UserIcon } from 'phosphor-react-native/src/icons/User';
import { UserCircleIcon } from 'phosphor-react-native/src/icons/UserCircle';
import { UsersThreeIcon } from 'phosphor-react-native/src/icons/UsersThree';
import { WallIcon } from 'phosphor-react-native/src/icons/Wall';
import { WarningCircleIcon } from 'phosphor-react-native/src/icons/WarningCircle';
import { WechatLogoIcon } from 'phosphor-react-native/src/icons/WechatLogo';
import { WifiSlashIcon } from 'phosphor-react-native/src/icons/WifiSlash';
import { WrenchIcon } from 'phosphor-react-native/src/icons/Wrench';
import { XIcon } from 'phosphor-react-native/src/icons/X';
import { XCircleIcon } from 'phosphor-react-native/src/icons/XCircle';
import { AppTheme } from '@/framework/AppTheme';

/**
 * What the table stores for one name. It holds no size and no selected state, so those have to
 * come from whoever draws the icon. For example, icon_tab_model and icon_tab_model_selected have
 * equal looks: swapping one name for the other changes nothing by itself, and an active tab must
 * be marked by other means. A new field added here has to be filled in by look, since the entries
 * of the table are all made through it.
 */
interface IconLook {
  /** A function, so that a picture's lines are read when it is first shown. */
  getIcon: () => Icon;
  /**
   * Either an AppTheme colour or a literal such as '#F2711C'. It is read once, while the table is
   * being built, so an AppTheme value changed afterwards does not reach entries that already
   * exist. The written form matters as well: the gallery tests for a leading '#' before it draws a
   * module icon, so the same colour given as rgb(...) or by name would be drawn as a plain Icon
   * there.
   */
  color: string;
  /**
   * One of Phosphor's drawing styles; the table uses regular, bold, fill and duotone. In some
   * pairs the weight is the whole difference: icon_doc_pane_fav and icon_doc_pane_fav_click are
   * both StarIcon in AppTheme.reviewColor, the first regular and the second filled. The same holds
   * for icon_doc_pane_delete and icon_doc_pane_destroy, so making their weights equal would make
   * the two actions look alike.
   */
  weight: IconWeight;
}

const look = (getIcon: () => Icon, color = AppTheme.textColor, weight: IconWeight = 'regular'): IconLook => ({
  getIcon,
  color,
  weight,
});

/** The app's pictures under the names that the server's menus and the screens use for them. */
export const iconTable = {
  // Bars and rows
  icon_back_white: look(() => CaretLeftIcon),
  icon_main_search: look(() => MagnifyingGlassIcon),
  icon_main_drawer_white: look(() => ListIcon),
  icon_my_message_white: look(() => BellIcon),
  icon_my_setting_white: look(() => GearSixIcon),
  icon_module_create_white: look(() => PlusIcon),
  icon_doc_more_white: look(() => DotsThreeVerticalIcon),
  icon_navigation_filter: look(() => FunnelIcon),
  icon_arrow_right_gray: look(() => CaretRightIcon, AppTheme.iconColor),
  icon_drawer_arrow_down: look(() => CaretDownIcon, AppTheme.thirdTextColor),
  icon_draw_arrow_up: look(() => CaretUpIcon, AppTheme.thirdTextColor),
  icon_blue_arrow_down: look(() => CaretDownIcon, AppTheme.primaryColor),
  icon_category_item_close: look(() => CaretRightIcon, AppTheme.thirdTextColor),
  icon_model_tree_close: look(() => XIcon, AppTheme.secondTextColor),
  icon_login_password_delete: look(() => XCircleIcon, AppTheme.iconColor, 'fill'),
  icon_time_black: look(() => ClockIcon, AppTheme.thirdTextColor),
  icon_benchmark: look(() => BookOpenTextIcon),
  icon_module_standard_white: look(() => BookOpenTextIcon),
  icon_scan: look(() => ScanIcon),
  icon_supplies_add: look(() => PlusCircleIcon, AppTheme.primaryColor, 'fill'),
  icon_supplies_delete: look(() => MinusCircleIcon, AppTheme.todoColor, 'fill'),
  icon_notice: look(() => MegaphoneIcon, AppTheme.reviewColor, 'duotone'),
  icon_delete: look(() => XCircleIcon, AppTheme.todoColor, 'fill'),
  icon_bottom_delete: look(() => TrashIcon),
  icon_floor_up: look(() => ArrowUpIcon),
  icon_floor_down: look(() => ArrowDownIcon),
  icon_download: look(() => DownloadSimpleIcon, AppTheme.primaryColor),
  icon_create_check_list_star: look(() => AsteriskIcon, AppTheme.todoColor, 'bold'),

  icon_password_shown: look(() => EyeIcon, AppTheme.thirdTextColor),
  icon_password_hidden: look(() => EyeSlashIcon, AppTheme.thirdTextColor),
  icon_user: look(() => UserIcon, AppTheme.thirdTextColor),
  icon_password: look(() => LockSimpleIcon, AppTheme.thirdTextColor),

  // Marks of a choice
  icon_choose_list_selected: look(() => CheckIcon, AppTheme.primaryColor, 'bold'),
  icon_tenant_selected: look(() => CheckCircleIcon, AppTheme.primaryColor, 'fill'),
  icon_doc_checked: look(() => CheckCircleIcon, AppTheme.primaryColor, 'fill'),
  icon_model_blue_btn_selected: look(() => CheckCircleIcon, AppTheme.primaryColor, 'fill'),
  icon_model_gray_btn_selected: look(() => CheckCircleIcon, AppTheme.iconColor, 'fill'),
  icon_model_btn_half: look(() => MinusCircleIcon, AppTheme.primaryColor, 'fill'),
  icon_downloading_quality: look(() => ClipboardTextIcon, AppTheme.primaryColor, 'duotone'),
  icon_downloading_equipment: look(() => HardHatIcon, '#F2711C', 'duotone'),
  icon_downloading_unselected_gray: look(() => CircleIcon, AppTheme.iconColor),
  icon_model_gray_btn_unselected: look(() => CircleIcon, AppTheme.iconColor),

  // Pictures of what is missing
  icon_no_data: look(() => TrayIcon, AppTheme.iconColor, 'duotone'),
  icon_network_error: look(() => WifiSlashIcon, AppTheme.iconColor, 'duotone'),
  icon_toOffline_hint_: look(() => CloudSlashIcon, AppTheme.primaryColor, 'duotone'),
  icon_toOnline_hint: look(() => CloudCheckIcon, AppTheme.primaryColor, 'duotone'),
  icon_default_image: look(() => ImageIcon, AppTheme.thirdTextColor),
  icon_default_blueprint: look(() => BlueprintIcon, AppTheme.thirdTextColor),
  icon_add_picture: look(() => CameraIcon, AppTheme.thirdTextColor),
  icon_mine_default_header: look(() => UserCircleIcon, '#FFFFFF', 'duotone'),

  // People and places
  icon_choose_tenant_item: look(() => BuildingsIcon, AppTheme.primaryColor, 'duotone'),
  icon_dept_jldw: look(() => IdentificationBadgeIcon, '#0E9F8E', 'duotone'),
  icon_dept_nbdw: look(() => BuildingsIcon, '#1F6FEB', 'duotone'),
  icon_dept_sgdw: look(() => HardHatIcon, '#F2711C', 'duotone'),
  icon_dept_sjdw: look(() => CompassToolIcon, '#7A5AF8', 'duotone'),
  icon_main_drawer_recent: look(() => ClockCounterClockwiseIcon),
  icon_main_drawer_item: look(() => BuildingsIcon, AppTheme.thirdTextColor),
  icon_main_drawer_project: look(() => SquaresFourIcon),
  icon_main_drawer_tenant: look(() => SwapIcon),
  icon_my_offline_manage: look(() => CloudArrowDownIcon, AppTheme.primaryColor),
  icon_offline_main_page_blue: look(() => CloudSlashIcon),
  icon_offline_manage_bg: look(() => CloudArrowDownIcon, AppTheme.primaryColor, 'duotone'),
  icon_offline_manage_download: look(() => DownloadSimpleIcon, AppTheme.primaryColor),
  icon_offline_manage_trace: look(() => ClockCounterClockwiseIcon, AppTheme.primaryColor),
  icon_message_tong_zhi: look(() => MegaphoneIcon, AppTheme.primaryColor, 'duotone'),
  icon_message_gou_tong: look(() => ChatCircleTextIcon, '#0E9F8E', 'duotone'),

  // Bottom tabs
  icon_main_main_page: look(() => HouseIcon),
  icon_main_mine: look(() => UserIcon),
  icon_main_task: look(() => ListChecksIcon),
  icon_main_subscribe: look(() => StarIcon),
  icon_main_analysis: look(() => ChartBarIcon),
  icon_main_internal_plan: look(() => CalendarCheckIcon),
  icon_tab_quality_list: look(() => ClipboardTextIcon),
  icon_tab_quality_list_selected: look(() => ClipboardTextIcon),
  icon_tab_model: look(() => CubeIcon),
  icon_tab_model_selected: look(() => CubeIcon),
  icon_tab_drawing: look(() => BlueprintIcon),
  icon_tab_drawing_selected: look(() => BlueprintIcon),
  icon_tab_check_point: look(() => ListChecksIcon),
  icon_tab_check_point_selected: look(() => ListChecksIcon),

  // Folders and files
  icon_modeltree_folder_open: look(() => FolderOpenIcon, '#B7791F', 'duotone'),
  icon_modeltree_folder_close: look(() => FolderIcon, '#B7791F', 'duotone'),
  icon_blueprint_file: look(() => FolderIcon, '#B7791F', 'duotone'),
  icon_doc_file_bbq: look(() => CalculatorIcon, '#0E9F8E', 'duotone'),
  icon_doc_file_dwg: look(() => BlueprintIcon, '#0B8FBF', 'duotone'),
  icon_doc_file_excel: look(() => FileXlsIcon, '#2E9E5B', 'duotone'),
  icon_doc_file_ifc: look(() => CubeIcon, '#7A5AF8', 'duotone'),
  icon_doc_file_mpp: look(() => CalendarCheckIcon, '#2E9E5B', 'duotone'),
  icon_doc_file_other: look(() => FileIcon, AppTheme.thirdTextColor, 'duotone'),
  icon_doc_file_pdf: look(() => FilePdfIcon, '#E5484D', 'duotone'),
  icon_doc_file_pic: look(() => ImageIcon, AppTheme.primaryColor, 'duotone'),
  icon_doc_file_ppt: look(() => FilePptIcon, '#F2711C', 'duotone'),
  icon_doc_file_ret: look(() => CubeTransparentIcon, '#1F6FEB', 'duotone'),
  icon_doc_file_rfa: look(() => CubeTransparentIcon, '#0E9F8E', 'duotone'),
  icon_doc_file_rte: look(() => CubeTransparentIcon, '#7A5AF8', 'duotone'),
  icon_doc_file_rvt: look(() => CubeIcon, '#1F6FEB', 'duotone'),
  icon_doc_file_txt: look(() => FileTextIcon, AppTheme.secondTextColor, 'duotone'),
  icon_doc_file_video: look(() => FileVideoIcon, '#D6409F', 'duotone'),
  icon_doc_file_word: look(() => FileDocIcon, '#1F6FEB', 'duotone'),
  icon_doc_file_coverting: look(() => HourglassIcon, AppTheme.reviewColor, 'duotone'),
  icon_doc_file_failed: look(() => WarningCircleIcon, AppTheme.todoColor, 'duotone'),
  icon_doc_version: look(() => StackIcon, AppTheme.primaryColor, 'duotone'),

  // What can be done with documents
  icon_doc_new_folder: look(() => FolderPlusIcon, '#B7791F'),
  icon_doc_take_photo: look(() => CameraIcon, '#1F6FEB'),
  icon_doc_add_picture: look(() => ImagesIcon, '#0E9F8E'),
  icon_doc_add_video: look(() => FilmStripIcon, '#D6409F'),
  icon_doc_add_all: look(() => FilesIcon, '#7A5AF8'),
  icon_doc_pane_download: look(() => DownloadSimpleIcon, AppTheme.primaryColor),
  icon_doc_pane_share: look(() => ShareNetworkIcon, '#0E9F8E'),
  icon_doc_pane_delete: look(() => TrashIcon, AppTheme.todoColor),
  icon_doc_pane_copy: look(() => CopyIcon, '#0B8FBF'),
  icon_doc_pane_move: look(() => ArrowBendUpRightIcon, '#7A5AF8'),
  icon_doc_pane_fav: look(() => StarIcon, AppTheme.reviewColor),
  icon_doc_pane_fav_click: look(() => StarIcon, AppTheme.reviewColor, 'fill'),
  icon_doc_pane_rename: look(() => TextboxIcon, '#2F6F9F'),
  icon_doc_pane_recovery: look(() => ArrowCounterClockwiseIcon, AppTheme.closedColor),
  icon_doc_pane_destroy: look(() => TrashIcon, AppTheme.todoColor, 'fill'),
  icon_doc_more: look(() => DotsThreeIcon, AppTheme.thirdTextColor, 'bold'),
  icon_doc_exchange: look(() => ArrowsDownUpIcon),
  icon_doc_main_fav: look(() => StarIcon),
  icon_doc_markup_delete: look(() => TrashIcon),
  icon_doc_order_asc: look(() => ArrowUpIcon),
  icon_doc_order_desc: look(() => ArrowDownIcon),
  icon_doc_pending: look(() => PlayIcon, AppTheme.primaryColor, 'fill'),
  icon_doc_waiting: look(() => HourglassIcon, AppTheme.thirdTextColor),
  icon_doc_failed: look(() => WarningCircleIcon, AppTheme.todoColor),
  icon_doc_run: look(() => PauseIcon, AppTheme.primaryColor, 'fill'),
  icon_share_wechat: look(() => WechatLogoIcon, '#2E9E5B'),
  icon_share_qq: look(() => ChatCircleDotsIcon, '#0B8FBF'),
  icon_share_email: look(() => EnvelopeIcon, '#F2711C'),
  icon_share_link: look(() => LinkSimpleIcon, '#7A5AF8'),
  icon_share_more: look(() => DotsThreeIcon, AppTheme.secondTextColor),

  // Markups
  icon_preview_menu_markup: look(() => ChatTeardropTextIcon),
  icon_preview_menu_share: look(() => ShareNetworkIcon),
  icon_doc_markup_drawing_pin: look(() => MapPinIcon, AppTheme.primaryColor),
  icon_doc_markup_model_pin: look(() => CubeFocusIcon, AppTheme.primaryColor),
  icon_doc_markup_close: look(() => LockSimpleIcon, AppTheme.draftColor),
  icon_doc_reply_close: look(() => LockSimpleIcon),
  icon_doc_reply: look(() => PencilSimpleIcon, AppTheme.draftColor),
  icon_doc_comment: look(() => ChatCircleDotsIcon, AppTheme.draftColor),
  icon_doc_bar_delete_click: look(() => TrashIcon, AppTheme.thirdTextColor),
  icon_doc_full_screen: look(() => ArrowsOutSimpleIcon, AppTheme.thirdTextColor),
  icon_default_markup_image: look(() => ImageIcon, AppTheme.thirdTextColor),

  // Modules
  icon_main_bottom_quality: look(() => SealCheckIcon, '#1F6FEB'),
  icon_create_quality: look(() => SealCheckIcon, '#1F6FEB'),
  icon_main_bottom_security: look(() => HardHatIcon, '#F2711C'),
  icon_security_new_create: look(() => HardHatIcon, '#F2711C'),
  icon_main_bottom_measure: look(() => RulerIcon, '#0E9F8E'),
  icon_measurement: look(() => RulerIcon, '#0E9F8E'),
  icon_inspection_form: look(() => FlagCheckeredIcon, '#7A5AF8'),
  icon_inspection_form_waterproof: look(() => DropIcon, '#7A5AF8'),
  icon_inspection_form_edit: look(() => PencilSimpleIcon, AppTheme.primaryColor),
  icon_edit_pen: look(() => PencilSimpleIcon, AppTheme.primaryColor),
  icon_inspection_form_next: look(() => ArrowDownIcon, AppTheme.primaryColor),
  icon_inspection_form_top: look(() => ArrowLineUpIcon, AppTheme.primaryColor),
  icon_main_bottom_equipment: look(() => TruckIcon, '#B7791F'),
  icon_create_facility: look(() => TruckIcon, '#B7791F'),
  icon_main_bottom_equipment_record: look(() => PackageIcon, '#B7791F'),
  icon_facility_material: look(() => WallIcon, '#B7791F', 'duotone'),
  icon_facility_device: look(() => CraneTowerIcon, '#B7791F', 'duotone'),
  icon_main_bottom_statistics: look(() => ChartPieSliceIcon, '#D6409F'),
  icon_main_bottom_document: look(() => FolderOpenIcon, '#2F6F9F'),
  icon_main_bottom_offline: look(() => CloudArrowDownIcon, '#1F6FEB'),
  icon_main_bottom_app: look(() => AppWindowIcon, '#7A5AF8'),
  icon_main_bottom_h5: look(() => GlobeIcon, '#0B8FBF'),
  icon_main_bottom_project: look(() => BuildingsIcon, '#1F6FEB'),
  icon_main_antiepidemic_ds: look(() => SprayBottleIcon, '#2E9E5B'),
  icon_main_antiepidemic_supplies: look(() => FirstAidKitIcon, '#2E9E5B'),
  icon_main_antiepidemic_stock: look(() => ClipboardTextIcon, '#2E9E5B'),
  icon_main_antiepidemic_temperature: look(() => ThermometerIcon, '#2E9E5B'),
  icon_main_antiepidemic_visitor: look(() => IdentificationCardIcon, '#2E9E5B'),
  icon_main_top_search: look(() => BinocularsIcon, '#0B8FBF'),
  icon_doc_design: look(() => CompassToolIcon, '#0B8FBF'),
  icon_doc_conception_design: look(() => LightbulbIcon, '#B7791F'),
  icon_doc_scheme_design: look(() => SwatchesIcon, '#D6409F'),
  icon_doc_preliminary_design: look(() => PencilSimpleIcon, '#0E9F8E'),
  icon_doc_construction_design: look(() => BlueprintIcon, '#0B8FBF'),
  icon_doc_specialized_design: look(() => WrenchIcon, '#7A5AF8'),
  icon_doc_deepen_design: look(() => StackIcon, '#1F6FEB'),
  icon_doc_conception_design_card: look(() => LightbulbIcon, '#B7791F'),
  icon_doc_scheme_design_card: look(() => SwatchesIcon, '#D6409F'),
  icon_doc_preliminary_design_card: look(() => PencilSimpleIcon, '#0E9F8E'),
  icon_doc_construction_design_card: look(() => BlueprintIcon, '#0B8FBF'),
  icon_doc_specialized_design_card: look(() => WrenchIcon, '#7A5AF8'),
  icon_doc_deepen_design_card: look(() => StackIcon, '#1F6FEB'),
  icon_project_under_construction: look(() => CraneTowerIcon, '#F2711C'),
  icon_project_construction_complete: look(() => BuildingOfficeIcon, '#2E9E5B'),
  icon_project_partner: look(() => HandshakeIcon, '#1F6FEB'),
  icon_project_members: look(() => UsersThreeIcon, '#7A5AF8'),
  icon_project_build_node: look(() => CalendarDotsIcon, '#0E9F8E'),
  icon_project_internal_node: look(() => ListChecksIcon, '#7A5AF8'),
  icon_project_build_retrieval: look(() => BinocularsIcon, '#0B8FBF'),
  icon_project_management_report: look(() => ChartLineUpIcon, '#D6409F'),
  icon_plan_node_leading: look(() => CalendarCheckIcon, '#7A5AF8'),
  icon_plan_node_overdue: look(() => WarningCircleIcon, '#EF4968'),
  icon_plan_node_feedback: look(() => ChatCircleTextIcon),
  icon_project_weekly: look(() => NotebookIcon, '#B7791F'),
  icon_project_garage: look(() => GarageIcon, '#2F6F9F'),
};

/**
 * The union of the table's keys, so an added entry is accepted at once and a misspelled or removed
 * name fails to compile where it is written as a literal. This works because iconTable has no type
 * annotation: declaring it as Record<string, IconLook> would widen this type to string and lose
 * the check. The check does not exist at run time. A name that arrives as data, for instance from
 * a server menu, has to be looked up first, because an unknown key gives undefined and reading
 * getIcon from that throws.
 */
export type IconName = keyof typeof iconTable;
